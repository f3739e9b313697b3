target_include_directories(viewmodel_bench PRIVATE ${CMAKE_SOURCE_DIR}/tests)
