find_package(OpenSSL REQUIRED)
find_package(ZLIB REQUIRED)
list(APPEND libraries OpenSSL::Crypto ZLIB::ZLIB)
