target_include_directories(frontend_bench PRIVATE ${CMAKE_SOURCE_DIR}/tests)
add_dependencies(frontend_bench resources)
