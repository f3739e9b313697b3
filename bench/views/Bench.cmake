target_include_directories(views_bench PRIVATE ${CMAKE_SOURCE_DIR}/tests)
