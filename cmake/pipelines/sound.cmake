# Sounds and music: played from the recipes under content/sound.
pkg_check_modules(VORBISENC REQUIRED IMPORTED_TARGET vorbisenc vorbis ogg)
bf_tool(sound PkgConfig::VORBISENC)
target_sources(sound PRIVATE engine/assets/NameRules.cpp)

file(GLOB recipes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/sound/*.sound)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/assets/sound/played
  COMMAND sound ${CMAKE_BINARY_DIR}/assets/sound ${recipes}
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/assets/sound/played
  DEPENDS sound ${recipes} COMMENT "Playing the sounds" VERBATIM)
add_custom_target(sound-ready ALL DEPENDS ${CMAKE_BINARY_DIR}/assets/sound/played)
