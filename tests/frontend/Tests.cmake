# The front end is tested on the platform layer's stage.
target_sources(frontend_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests/engine/Stage.cpp)
target_link_libraries(frontend_tests PRIVATE picture_test cpp-httplib)
add_dependencies(frontend_tests resources catalogues)
