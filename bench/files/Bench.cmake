target_include_directories(files_bench PRIVATE ${CMAKE_SOURCE_DIR}/tests)
