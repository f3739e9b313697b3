# The catalogue's messages: C++ made from their schema files, in a library of its own. The headers take seconds
# to compile, so only sources that convert messages include them.
find_package(Protobuf REQUIRED)
file(GLOB schemas CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/catalogue/protocol/*.proto)
set(generated ${CMAKE_BINARY_DIR}/generated)
set(messages "")
foreach(schema ${schemas})
  cmake_path(GET schema STEM name)
  list(APPEND messages ${generated}/catalogue/protocol/${name}.pb.cc ${generated}/catalogue/protocol/${name}.pb.h)
endforeach()
file(MAKE_DIRECTORY ${generated})
add_custom_command(OUTPUT ${messages} DEPENDS ${schemas} VERBATIM COMMENT "Making the catalogue's messages"
  COMMAND protobuf::protoc --proto_path=${CMAKE_SOURCE_DIR}/src --cpp_out=${generated} ${schemas})

add_library(catalogue_protocol STATIC ${messages})
target_include_directories(catalogue_protocol PUBLIC ${generated})
target_link_libraries(catalogue_protocol PUBLIC protobuf::libprotobuf)
list(APPEND libraries catalogue_protocol)
