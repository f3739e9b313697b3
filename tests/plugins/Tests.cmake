# Plugins are tested on the platform layer's stage.
target_sources(plugins_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests/engine/Stage.cpp)
add_dependencies(plugins_tests resources)
