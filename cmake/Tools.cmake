# Compiler, linker and cache, the same for every target.
if(TESSOR_TESTS)
  # Not in a release: what the optimiser warns of there differs from compiler to compiler, and is often false.
  # CI makes them errors. Elsewhere they only show, since each new compiler has warnings of its own.
  add_compile_options(-Wall -Wextra)
endif()
add_compile_options(
  # Results are rounded as written: no fused operations, and no vectoriser that drops a rounding to float.
  -ffp-contract=off -fno-tree-slp-vectorize)

if(TESSOR_SANITIZE)
  # The three excluded checks take a third of all compile time and find little that the address sanitizer does not.
  add_compile_options(-fsanitize=address,undefined -fno-sanitize=null,vptr,alignment -fno-sanitize-recover=undefined
                      -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()

find_program(MOLD mold)
if(MOLD)
  # The standard library comes first: else mold takes common templates from any of our archives, with all they need.
  add_link_options(-fuse-ld=mold -lstdc++)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  # Work trees beside each other share their objects, so __FILE__ must not name the work tree.
  add_compile_options(-fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)
  cmake_path(GET CMAKE_SOURCE_DIR PARENT_PATH workTrees)
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_NOHASHDIR=1 CCACHE_BASEDIR=${workTrees} ${CCACHE})
endif()
