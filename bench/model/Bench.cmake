# GEOS does the same work in the same run, as a measure.
target_include_directories(model_bench PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_link_libraries(model_bench PRIVATE geos_c)
