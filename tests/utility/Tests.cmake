# Sanitizers hide what this test looks for.
set_source_files_properties(${CMAKE_SOURCE_DIR}/tests/utility/FloatRoundingTests.cpp
  PROPERTIES COMPILE_OPTIONS "-O2;-fno-sanitize=all")
