find_package(pugixml REQUIRED)
list(APPEND libraries pugixml::pugixml)
