# The whole planner runs on the platform layer's stage.
target_sources(app_bench PRIVATE ${CMAKE_SOURCE_DIR}/tests/engine/Stage.cpp)
target_include_directories(app_bench PRIVATE ${CMAKE_SOURCE_DIR}/tests)
add_dependencies(app_bench resources catalogues)
