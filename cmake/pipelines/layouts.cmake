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
list(JOIN part_lists "\n" part_words)
list(JOIN layout_sources "\n" layout_words)
set(layout_list ${CMAKE_BINARY_DIR}/layouts.list)
file(CONFIGURE OUTPUT ${layout_list} CONTENT "${code_list}\n${part_words}\n${layout_words}\n" @ONLY)
# A step of its own: one that fails is named with all its outputs, and packing has hundreds, which would bury the fault.
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/layouts.checked
  COMMAND layouts check @${layout_list}
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/layouts.checked
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  DEPENDS layouts ${layout_list} ${code_list} ${part_lists} ${layout_sources} VERBATIM)
# Headers that stay as they were compile nothing anew: moving an element takes no compiler.
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/assets/layouts.stamp BYPRODUCTS ${bindings}
  COMMAND layouts build ${BF_GENERATED}/game/ui/bindings ${CMAKE_BINARY_DIR}/assets/ui @${layout_list}
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/assets/layouts.stamp
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  DEPENDS layouts ${layout_list} ${code_list} ${part_lists} ${layout_sources} ${CMAKE_BINARY_DIR}/layouts.checked
  COMMENT "Packing layouts" VERBATIM)
add_custom_target(layout-classes ALL DEPENDS ${CMAKE_BINARY_DIR}/assets/layouts.stamp)
target_sources(game PRIVATE ${plain_classes})
add_dependencies(game layout-classes)
