# tessor_library(folder library...) makes one library of all sources below src/<folder>.
# What else a folder needs stands in its own src/<folder>/Library.cmake, which may change the lists
# `sources`, `libraries` and `definitions` before the library is made of them.
function(tessor_library folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/src/app/main\\.cpp$")
  set(libraries ${ARGN})
  set(definitions "")
  include(${CMAKE_SOURCE_DIR}/src/${folder}/Library.cmake OPTIONAL)
  if(sources)
    add_library(${folder} STATIC ${sources})
    set(scope PUBLIC)
  else()
    add_library(${folder} INTERFACE)
    set(scope INTERFACE)
  endif()
  target_include_directories(${folder} ${scope} ${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/generated)
  target_compile_definitions(${folder} ${scope} ${definitions})
  target_link_libraries(${folder} ${scope} ${libraries})
endfunction()

# tessor_tests(folder) makes one program of all tests below tests/<folder>, and one ctest entry a suite.
function(tessor_tests folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
  if(NOT sources)
    return()
  endif()
  set(program ${folder}_tests)
  add_executable(${program} ${sources})
  target_include_directories(${program} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  target_link_libraries(${program} PRIVATE ${folder} GTest::gtest_main)
  target_compile_options(${program} PRIVATE -O0)  # the tests' own code compiles in two thirds of the time
  set(list ${CMAKE_CURRENT_BINARY_DIR}/${program}.cmake)
  add_custom_command(TARGET ${program} POST_BUILD VERBATIM
    COMMAND ${CMAKE_COMMAND} -Dprogram=$<TARGET_FILE:${program}> -Dfolder=${folder} -Dlist=${list}
            -Ddirectory=${CMAKE_SOURCE_DIR} -P ${CMAKE_SOURCE_DIR}/cmake/ListSuites.cmake)
  set_property(DIRECTORY APPEND PROPERTY TEST_INCLUDE_FILES ${list})
  include(${CMAKE_SOURCE_DIR}/tests/${folder}/Tests.cmake OPTIONAL)
endfunction()
