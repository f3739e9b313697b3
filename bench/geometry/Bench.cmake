# GEOS does the same work in the same run, as a measure.
target_include_directories(geometry_bench PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_link_libraries(geometry_bench PRIVATE geos_c)
