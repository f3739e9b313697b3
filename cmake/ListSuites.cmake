# Writes one add_test line for each suite of a test program.
execute_process(COMMAND ${program} --gtest_list_tests OUTPUT_VARIABLE output COMMAND_ERROR_IS_FATAL ANY)
string(REGEX MATCHALL "(^|\n)[A-Za-z0-9_/]+\\." suites "${output}")
set(lines "")
foreach(suite IN LISTS suites)
  string(REGEX REPLACE "[ \n]|\\.$" "" suite "${suite}")
  string(APPEND lines "add_test([[${folder}.${suite}]] [[${program}]] [[--gtest_filter=${suite}.*]] --gtest_brief=1)\n"
    "set_tests_properties([[${folder}.${suite}]] PROPERTIES WORKING_DIRECTORY [[${directory}]] TIMEOUT 1500)\n")
endforeach()
file(WRITE ${list} "${lines}")
