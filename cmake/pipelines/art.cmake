# Pictures and letters: the icon sets come from their packages, the recipes under content/art make atlases of them.
pkg_check_modules(RSVG REQUIRED IMPORTED_TARGET librsvg-2.0)
find_library(DEFLATE deflate REQUIRED)
bf_tool(art PkgConfig::RSVG ${DEFLATE})

set(packages ${CMAKE_BINARY_DIR}/packages)
set(content ${CMAKE_BINARY_DIR}/content)
file(GLOB recipes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/art/*.art)
find_program(NPM npm REQUIRED)

# What the package manager has fetched once it takes from its own store, without asking the network.
add_custom_command(OUTPUT ${packages}/installed
  COMMAND ${CMAKE_COMMAND} -E make_directory ${packages}
  COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_SOURCE_DIR}/content/art/package.json ${packages}/package.json
  COMMAND ${NPM} install --prefix ${packages} --ignore-scripts --no-audit --no-fund --no-package-lock --prefer-offline
    --loglevel=error --no-update-notifier
  COMMAND ${CMAKE_COMMAND} -E touch ${packages}/installed
  DEPENDS ${CMAKE_SOURCE_DIR}/content/art/package.json
  COMMENT "Installing the icon sets" VERBATIM)

add_custom_command(OUTPUT ${packages}/icons.pack
  COMMAND art import ${packages}/icons.pack
    game=${packages}/node_modules/@iconify-json/game-icons/icons.json
    emoji=${packages}/node_modules/@iconify-json/fluent-emoji/icons.json
  DEPENDS ${packages}/installed
  COMMENT "Packing the icon sets" VERBATIM)

add_custom_command(OUTPUT ${content}/art/drawn
  COMMAND art draw ${content}/art ${CMAKE_BINARY_DIR}/artcache ${packages}/icons.pack - ${recipes}
  COMMAND ${CMAKE_COMMAND} -E touch ${content}/art/drawn
  DEPENDS art ${packages}/icons.pack ${recipes}
  COMMENT "Drawing the pictures" VERBATIM)

add_custom_target(art-ready ALL DEPENDS ${content}/art/drawn)
