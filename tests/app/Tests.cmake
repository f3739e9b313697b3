# The whole planner runs on the platform layer's stage.
target_sources(app_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests/engine/Stage.cpp)
target_link_libraries(app_tests PRIVATE picture_test)
add_dependencies(app_tests resources catalogues)
