target_link_libraries(engine_tests PRIVATE pdf cpp-httplib)
add_dependencies(engine_tests resources)
