# Tables and texts: content/tables/ and content/text/ become row classes and packed assets.

bf_tool(tables)
# The check resolves asset keys as the game does.
target_sources(tables PRIVATE engine/assets/NameRules.cpp engine/assets/Catalogue.cpp)
file(GLOB table_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/tables/* ${CMAKE_SOURCE_DIR}/content/text/*)
set(table_readers ${BF_GENERATED}/game/data/tables/GlobalTables.cpp
  ${BF_GENERATED}/game/battle/talents/EffectArguments.cpp)
# What includes a changed header must be compiled in the same build, so the headers are named here.
set(table_headers ${BF_GENERATED}/game/data/tables/GlobalTables.h ${BF_GENERATED}/game/battle/talents/EffectArguments.h)
foreach(source ${table_sources})
  if(source MATCHES "\\.table$")
    get_filename_component(name ${source} NAME_WE)
    # A table with a partner in the code hands it its columns.
    if(EXISTS ${CMAKE_SOURCE_DIR}/game/data/tables/${name}.h)
      string(APPEND name Columns)
    endif()
    list(APPEND table_headers ${BF_GENERATED}/game/data/tables/${name}.h)
  endif()
endforeach()
# Changes when a source has gone, too.
set(table_list ${CMAKE_BINARY_DIR}/tables.list)
file(CONFIGURE OUTPUT ${table_list} CONTENT "${table_sources}" @ONLY)
# A step of its own: one that fails is named with all its outputs, and packing has eighty, which would bury the fault.
add_custom_command(
  OUTPUT ${CMAKE_BINARY_DIR}/tables.checked
  COMMAND tables check content
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/tables.checked
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  DEPENDS tables ${table_sources} ${table_list}
  COMMENT "Checking tables and texts" VERBATIM)
add_custom_command(
  OUTPUT ${table_readers} ${CMAKE_BINARY_DIR}/assets/tables.stamp BYPRODUCTS ${table_headers}
  COMMAND tables build content ${BF_GENERATED}/game ${CMAKE_BINARY_DIR}/assets ${CMAKE_BINARY_DIR}/assets/tables.stamp
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/assets/tables.stamp
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  DEPENDS tables ${table_sources} ${table_list} ${CMAKE_BINARY_DIR}/tables.checked
  COMMENT "Packing tables and texts" VERBATIM)
add_custom_target(table-classes DEPENDS ${table_readers} ${CMAKE_BINARY_DIR}/assets/tables.stamp)
target_sources(game PRIVATE ${table_readers})
add_dependencies(game table-classes)

# The content check, as a test of its own: tables, texts, layouts and asset keys.
add_test(NAME content.check COMMAND tables check content ${CMAKE_BINARY_DIR}/assets game WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
