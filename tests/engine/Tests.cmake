find_package(OpenSSL REQUIRED)
target_link_libraries(engine_tests PRIVATE picture_test pdf cpp-httplib OpenSSL::SSL)
target_compile_definitions(engine_tests PRIVATE CPPHTTPLIB_OPENSSL_SUPPORT)  # declares its encrypted server
add_dependencies(engine_tests resources)
