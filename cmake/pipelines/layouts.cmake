# Screens: content/ui/ becomes binding classes (game/ui/bindings/NAMEComponents.h) and packed layouts. Lists of
# components that layouts can name lie beside their code, as *.parts.
bf_tool(layouts)

file(GLOB_RECURSE part_lists RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS
  ${CMAKE_SOURCE_DIR}/engine/*.parts ${CMAKE_SOURCE_DIR}/game/*.parts)
foreach(list ${part_lists})
  string(REGEX MATCH "^[a-z]+" room ${list})
  string(REGEX REPLACE "\\.parts$" "Parts.cpp" out ${BF_GENERATED}/${list})
  add_custom_command(OUTPUT ${out} COMMAND layouts parts ${list} ${out}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DEPENDS layouts ${list} VERBATIM)
  target_sources(${room} PRIVATE ${out})
endforeach()

file(GLOB_RECURSE layout_sources RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS
  ${CMAKE_SOURCE_DIR}/content/ui/*.theme ${CMAKE_SOURCE_DIR}/content/ui/*.ui)
# By these the build knows whose class is written; the others get one that adds nothing.
file(GLOB_RECURSE panel_code RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/game/*.cpp)
list(JOIN panel_code "\n" panel_code)
set(code_list ${CMAKE_BINARY_DIR}/code.list)
file(CONFIGURE OUTPUT ${code_list} CONTENT "${panel_code}\n" @ONLY)
set(plain_classes ${BF_GENERATED}/game/ui/bindings/PlainClasses.cpp)
set(bindings ${BF_GENERATED}/game/ui/bindings/UIEvents.h ${plain_classes})
foreach(source ${layout_sources})
  if(source MATCHES "\\.ui$")
    get_filename_component(name ${source} NAME_WE)
    list(APPEND bindings ${BF_GENERATED}/game/ui/bindings/${name}Components.h)
  endif()
endforeach()
# Headers that stay as they were compile nothing anew: moving an element takes no compiler.
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/assets/layouts.stamp BYPRODUCTS ${bindings}
  COMMAND layouts build ${BF_GENERATED}/game/ui/bindings ${CMAKE_BINARY_DIR}/assets/ui ${code_list} ${part_lists} ${layout_sources}
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/assets/layouts.stamp
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  DEPENDS layouts ${code_list} ${part_lists} ${layout_sources}
  COMMENT "Packing layouts" VERBATIM)
add_custom_target(layout-classes ALL DEPENDS ${CMAKE_BINARY_DIR}/assets/layouts.stamp)
target_sources(game PRIVATE ${plain_classes})
add_dependencies(game layout-classes)
