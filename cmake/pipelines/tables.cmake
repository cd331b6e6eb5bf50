# Tables and texts: content/tables/ and content/text/ become row classes and packed assets.

bf_tool(tables)
# The check resolves asset keys as the game does.
target_sources(tables PRIVATE engine/assets/NameRules.cpp engine/assets/Catalogue.cpp)
file(GLOB table_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/tables/* ${CMAKE_SOURCE_DIR}/content/text/*)
set(table_readers ${BF_GENERATED}/game/data/tables/GlobalTables.cpp)
add_custom_command(
  OUTPUT ${table_readers} ${CMAKE_BINARY_DIR}/assets/tables.stamp
  COMMAND tables build content ${BF_GENERATED}/game/data/tables ${CMAKE_BINARY_DIR}/assets ${CMAKE_BINARY_DIR}/assets/tables.stamp
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/assets/tables.stamp
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  DEPENDS tables ${table_sources}
  COMMENT "Packing tables and texts" VERBATIM)
add_custom_target(table-classes DEPENDS ${table_readers} ${CMAKE_BINARY_DIR}/assets/tables.stamp)
target_sources(game PRIVATE ${table_readers})
add_dependencies(game table-classes)

# The content check, as a test of its own: tables, texts, layouts and asset keys.
add_test(NAME content.check COMMAND tables check content ${CMAKE_BINARY_DIR}/assets game WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
