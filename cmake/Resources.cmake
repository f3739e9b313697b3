# The folder of files that ship with the program: the assets and the fonts. It is made anew whenever one of them changes,
# so what else goes into it depends on RESOURCES_STAMP.
set(RESOURCES_FOLDER ${CMAKE_BINARY_DIR}/resources)
set(RESOURCES_STAMP ${CMAKE_BINARY_DIR}/resources.stamp)

# Each distribution keeps fonts in folders of its own.
set(fontFolders truetype/open-sans truetype/dejavu open-sans dejavu-sans-fonts TTF truetype)
find_path(OPEN_SANS OpenSans-Regular.ttf PATHS /usr/share/fonts PATH_SUFFIXES ${fontFolders} REQUIRED)
find_path(DEJAVU DejaVuSans.ttf PATHS /usr/share/fonts PATH_SUFFIXES ${fontFolders} REQUIRED)
set(fonts ${OPEN_SANS}/OpenSans-Regular.ttf ${OPEN_SANS}/OpenSans-Semibold.ttf ${OPEN_SANS}/OpenSans-Bold.ttf
          ${DEJAVU}/DejaVuSans.ttf)

file(GLOB_RECURSE assets CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/*)
list(FILTER assets EXCLUDE REGEX "/assets/catalogues/")  # sources of packed files

add_custom_command(OUTPUT ${RESOURCES_STAMP} VERBATIM
  COMMAND ${CMAKE_COMMAND} -E rm -rf ${RESOURCES_FOLDER}
  COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/assets ${RESOURCES_FOLDER}
  COMMAND ${CMAKE_COMMAND} -E rm -rf ${RESOURCES_FOLDER}/catalogues
  COMMAND ${CMAKE_COMMAND} -E make_directory ${RESOURCES_FOLDER}/fonts
  COMMAND ${CMAKE_COMMAND} -E copy ${fonts} ${RESOURCES_FOLDER}/fonts
  COMMAND ${CMAKE_COMMAND} -E touch ${RESOURCES_STAMP}
  DEPENDS ${assets} ${fonts})
add_custom_target(resources ALL DEPENDS ${RESOURCES_STAMP})
