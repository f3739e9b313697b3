# GEOS and glm do the same work in the same run, as a measure.
find_package(glm REQUIRED)
target_include_directories(math_bench PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_link_libraries(math_bench PRIVATE geos_c glm::glm)
