target_link_libraries(engine_tests PRIVATE picture_test pdf cpp-httplib)
add_dependencies(engine_tests resources)
