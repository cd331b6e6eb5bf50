# Pictures and letters: the icon sets come from their packages, the recipes under content/art make atlases of them.
pkg_check_modules(RSVG REQUIRED IMPORTED_TARGET librsvg-2.0)
find_library(DEFLATE deflate REQUIRED)
bf_tool(art PkgConfig::RSVG ${DEFLATE})
# The tool resolves keys as the game does.
target_sources(art PRIVATE engine/assets/NameRules.cpp engine/assets/Catalogue.cpp)

set(packages ${CMAKE_BINARY_DIR}/packages)
set(assets ${CMAKE_BINARY_DIR}/assets)
file(GLOB recipes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/art/*.art)
find_program(NPM npm REQUIRED)

# What the package manager has fetched once it takes from its own store, without asking the network.
add_custom_command(OUTPUT ${packages}/installed
  COMMAND ${CMAKE_COMMAND} -E make_directory ${packages}
  COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_SOURCE_DIR}/content/art/package.json ${packages}/package.json
  COMMAND ${NPM} install --prefix ${packages} --ignore-scripts --no-audit --no-fund --no-package-lock --prefer-offline
    --loglevel=error --no-update-notifier > ${packages}/installing.log
  COMMAND ${CMAKE_COMMAND} -E touch ${packages}/installed
  DEPENDS ${CMAKE_SOURCE_DIR}/content/art/package.json
  COMMENT "Installing the icon sets" VERBATIM)

add_custom_command(OUTPUT ${packages}/icons.pack
  COMMAND art import ${packages}/icons.pack
    game=${packages}/node_modules/@iconify-json/game-icons/icons.json
    emoji=${packages}/node_modules/@iconify-json/fluent-emoji/icons.json
  DEPENDS ${packages}/installed
  COMMENT "Packing the icon sets" VERBATIM)

# Looked for whenever one of these files changes; pictures are drawn again only if the keys differ.
# Tables tell theirs with all laws unfolded.
set(tablekeys ${CMAKE_BINARY_DIR}/assets/keys)
set(naming game content/ui)
set(namingfiles)
foreach(folder ${naming})
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*)
  list(APPEND namingfiles ${found})
endforeach()
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/artcache/keys
  COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_BINARY_DIR}/artcache
  COMMAND art keys ${CMAKE_BINARY_DIR}/artcache/keys ${naming} ${tablekeys}
  DEPENDS art ${namingfiles} ${CMAKE_BINARY_DIR}/assets/tables.stamp
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Looking for asset keys" VERBATIM)

add_custom_command(OUTPUT ${assets}/art/drawn
  COMMAND art draw ${assets}/art ${CMAKE_BINARY_DIR}/artcache ${packages}/icons.pack ${CMAKE_BINARY_DIR}/artcache/keys
    ${recipes}
  COMMAND ${CMAKE_COMMAND} -E touch ${assets}/art/drawn
  DEPENDS art ${packages}/icons.pack ${CMAKE_BINARY_DIR}/artcache/keys ${recipes}
  COMMENT "Drawing the pictures" VERBATIM)

# Letters for every language that the game offers and for the names that players give themselves, so that it needs no
# fonts of the system.
set(letters)
function(letters name source)
  add_custom_command(OUTPUT ${assets}/fonts/${name}
    COMMAND ${CMAKE_COMMAND} -E make_directory ${assets}/fonts
    COMMAND ${CMAKE_COMMAND} -E copy ${source} ${assets}/fonts/${name}
    DEPENDS ${ARGN} VERBATIM)
  set(letters ${letters} ${assets}/fonts/${name} PARENT_SCOPE)
endfunction()
set(lilita ${packages}/node_modules/@fontsource/lilita-one/files/lilita-one-latin)
letters(LilitaOne.woff ${lilita}-400-normal.woff ${packages}/installed)
letters(LilitaOneMore.woff ${lilita}-ext-400-normal.woff ${packages}/installed)
foreach(script "" Thai Arabic Hebrew)
  letters(NotoSans${script}-Bold.ttf /usr/share/fonts/truetype/noto/NotoSans${script}-Bold.ttf)
endforeach()
letters(NotoSansCJK-Bold.ttc /usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc)
letters(letters.txt ${CMAKE_SOURCE_DIR}/content/art/letters.txt ${CMAKE_SOURCE_DIR}/content/art/letters.txt)

add_custom_command(OUTPUT ${assets}/art/rigs
  COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_SOURCE_DIR}/content/art/rigs.txt ${assets}/art/rigs
  DEPENDS ${CMAKE_SOURCE_DIR}/content/art/rigs.txt VERBATIM)

add_custom_target(art-ready ALL DEPENDS ${assets}/art/drawn ${assets}/art/rigs ${letters})
