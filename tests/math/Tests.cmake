find_package(Eigen3 REQUIRED NO_MODULE)
find_package(glm REQUIRED)
target_link_libraries(math_tests PRIVATE geos_c Eigen3::Eigen glm::glm)
