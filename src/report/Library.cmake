list(APPEND libraries pdf)

# The fonts become part of the program.
set_source_files_properties(${CMAKE_SOURCE_DIR}/src/report/ReportFonts.cpp PROPERTIES
  COMPILE_DEFINITIONS "FONTS=\"${OPEN_SANS}\""
  OBJECT_DEPENDS "${OPEN_SANS}/OpenSans-Regular.ttf;${OPEN_SANS}/OpenSans-Bold.ttf")
