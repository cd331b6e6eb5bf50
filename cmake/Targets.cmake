# How every target of the tree is made. Sources are found by glob, so nobody edits a list to add a file.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(ZLIB REQUIRED)
find_package(PNG REQUIRED)
find_package(CURL REQUIRED)
find_package(GTest REQUIRED)
pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(VORBIS REQUIRED IMPORTED_TARGET vorbisfile)
pkg_check_modules(EGL REQUIRED IMPORTED_TARGET egl)
pkg_check_modules(GLES REQUIRED IMPORTED_TARGET glesv2)
pkg_check_modules(FREETYPE REQUIRED IMPORTED_TARGET freetype2)
pkg_check_modules(HARFBUZZ REQUIRED IMPORTED_TARGET harfbuzz)
pkg_check_modules(ICU REQUIRED IMPORTED_TARGET icu-uc)
pkg_check_modules(SQLITE REQUIRED IMPORTED_TARGET sqlite3)
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
pkg_check_modules(CRYPTO REQUIRED IMPORTED_TARGET libcrypto)
pkg_check_modules(DEFLATE REQUIRED IMPORTED_TARGET libdeflate)
pkg_check_modules(PCRE REQUIRED IMPORTED_TARGET libpcre2-8)

set(BF_GENERATED ${CMAKE_BINARY_DIR}/generated)
file(MAKE_DIRECTORY ${BF_GENERATED})

# Where this tree lies, for tests and benches. A header, not a definition, so that the compiler cache serves all trees.
file(CONFIGURE OUTPUT ${BF_GENERATED}/BuildPaths.h CONTENT [[// Generated from cmake/Targets.cmake.
#pragma once
#define BF_SOURCE_DIR "@CMAKE_SOURCE_DIR@"
#define BF_BUILD_DIR "@CMAKE_BINARY_DIR@"
]] @ONLY)

# What every one of our own targets is compiled with. Results of float arithmetic are part of the rules:
# no fast-math, no fused multiply-add.
add_library(bf_flags INTERFACE)
target_compile_options(bf_flags INTERFACE
  -Wall -Wextra -Werror -Wno-missing-field-initializers -Wno-unused-parameter -Wno-invalid-offsetof
  -ffp-contract=off -fno-fast-math -pthread)
target_include_directories(bf_flags INTERFACE ${CMAKE_SOURCE_DIR} ${BF_GENERATED})
target_compile_definitions(bf_flags INTERFACE BF_VERSION="${PROJECT_VERSION}")
target_link_options(bf_flags INTERFACE -fuse-ld=lld)
if(BF_SANITIZE)
  target_compile_options(bf_flags INTERFACE -fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer
    -fsanitize-ignorelist=${CMAKE_SOURCE_DIR}/cmake/sanitize-ignore.txt)
  target_link_options(bf_flags INTERFACE -fsanitize=address,undefined)
  target_compile_definitions(bf_flags INTERFACE BF_SANITIZE=1)
endif()

# ROOM/Precompiled.h is compiled once and included first by every file of the targets that name it. The rule is our own
# because CMake's names absolute paths, with which no work tree profits from what another has compiled. The result
# itself holds such paths too: each tree makes its own, and the compiler cache knows it by the checksum beside it.
# What the headers' own templates need is instantiated in it, not again in every file.
set(pchflags ${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_DEV})
separate_arguments(pchflags)
function(bf_precompiled target room)
  set(pch precompiled/${room}.pch)
  if(NOT TARGET precompiled_${room})
    file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/precompiled)
    file(RELATIVE_PATH root ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
    add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/${pch}
      COMMAND ${CMAKE_CXX_COMPILER} ${pchflags} -std=c++20
        "$<TARGET_PROPERTY:bf_flags,INTERFACE_COMPILE_OPTIONS>" -I${root} -Xclang -fno-pch-timestamp
        -fpch-instantiate-templates -MD -MF ${pch}.d -MT ${pch} -x c++-header -c ${root}${room}/Precompiled.h -o ${pch}
      COMMAND sha256sum ${root}engine/Precompiled.h ${root}${room}/Precompiled.h > ${pch}.sum
      DEPENDS ${CMAKE_SOURCE_DIR}/${room}/Precompiled.h
      DEPFILE ${CMAKE_BINARY_DIR}/${pch}.d
      WORKING_DIRECTORY ${CMAKE_BINARY_DIR} COMMAND_EXPAND_LISTS VERBATIM)
    add_custom_target(precompiled_${room} DEPENDS ${CMAKE_BINARY_DIR}/${pch})
  endif()
  add_dependencies(${target} precompiled_${room})
  target_compile_options(${target} PRIVATE "$<$<COMPILE_LANGUAGE:CXX>:SHELL:-Xclang -include-pch -Xclang ${pch}>")
endfunction()

function(bf_sources out)
  set(found)
  foreach(folder ${ARGN})
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
    list(APPEND found ${files})
  endforeach()
  list(FILTER found EXCLUDE REGEX "/main\\.cpp$")
  set(${out} ${found} PARENT_SCOPE)
endfunction()

# bf_library(name folders...): all .cpp files below the folders but each main.cpp, as an object library, so that
# entries that register themselves are never dropped by the linker.
function(bf_library name)
  bf_sources(files ${ARGN})
  if(name STREQUAL "engine")
    list(FILTER files EXCLUDE REGEX "/engine/(base|json)/")
    set(wrapped PkgConfig::SDL2 PkgConfig::FREETYPE PkgConfig::HARFBUZZ)
  endif()
  add_library(${name} OBJECT ${files} ${CMAKE_SOURCE_DIR}/cmake/empty.cpp)
  target_link_libraries(${name} PUBLIC bf_flags PRIVATE ${wrapped})
  bf_precompiled(${name} engine)
endfunction()

# What each room stands on. Object libraries hand on their objects only to direct users: programs name them all.
set(BF_BASE base bf_flags Threads::Threads ZLIB::ZLIB PkgConfig::CRYPTO PkgConfig::DEFLATE PkgConfig::PCRE)
set(BF_ENGINE engine ${BF_BASE} PNG::PNG CURL::libcurl PkgConfig::SDL2 PkgConfig::VORBIS PkgConfig::EGL PkgConfig::GLES
  PkgConfig::FREETYPE PkgConfig::HARFBUZZ PkgConfig::ICU)
set(BF_SERVER serverlib ${BF_BASE} PkgConfig::SQLITE PkgConfig::HTTPLIB)
set(BF_GAME game ${BF_ENGINE} box2d)

function(bf_program name main)
  add_executable(${name} ${main})
  target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()

# tools/NAME/ is a program that runs while building: tools/NAME/main.cpp beside its other sources.
function(bf_tool name)
  if(NOT TARGET ${name})
    file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/${name}/*.cpp)
    add_executable(${name} ${files} tools/Files.cpp)
    target_link_libraries(${name} PRIVATE ${BF_BASE} PNG::PNG ${ARGN})
    bf_precompiled(${name} engine)
  endif()
endfunction()

function(bf_programs)
  if(EXISTS ${CMAKE_SOURCE_DIR}/game/main.cpp)
    bf_program(brackenfall game/main.cpp ${BF_GAME})
  endif()
  if(EXISTS ${CMAKE_SOURCE_DIR}/server/main.cpp)
    bf_program(brackenfall-server server/main.cpp ${BF_SERVER})
  endif()
endfunction()

# tests/ROOM/AREA/ becomes one program test_ROOM_AREA; tests/kit/ is the test kit that the game's tests share.
function(bf_tests)
  include(GoogleTest)
  set(kit)
  file(GLOB_RECURSE kitfiles CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/kit/*.cpp)
  if(kitfiles)
    add_library(testkit OBJECT ${kitfiles})
    target_link_libraries(testkit PUBLIC bf_flags)
    bf_precompiled(testkit tests)
    # Its headers are made while building, like those of the game.
    add_dependencies(testkit game)
    set(kit testkit)
  endif()
  file(GLOB areas CONFIGURE_DEPENDS LIST_DIRECTORIES true ${CMAKE_SOURCE_DIR}/tests/*/*)
  foreach(area ${areas})
    if(IS_DIRECTORY ${area} AND NOT area MATCHES "/tests/kit/")
      file(GLOB_RECURSE files CONFIGURE_DEPENDS ${area}/*.cpp)
      if(files)
        file(RELATIVE_PATH name ${CMAKE_SOURCE_DIR}/tests ${area})
        string(REPLACE "/" ";" parts ${name})
        list(GET parts 0 room)
        string(REPLACE "/" "_" name "test_${name}")
        add_executable(${name} ${files})
        if(room STREQUAL "server")
          target_link_libraries(${name} PRIVATE ${BF_SERVER} ${BF_ENGINE})
        elseif(room STREQUAL "engine")
          target_link_libraries(${name} PRIVATE ${BF_ENGINE} PkgConfig::HTTPLIB)
        elseif(room STREQUAL "tools")
          target_link_libraries(${name} PRIVATE ${BF_BASE})
        else()
          target_link_libraries(${name} PRIVATE ${kit} ${BF_GAME} ${BF_SERVER})
        endif()
        target_link_libraries(${name} PRIVATE gmock gtest gtest_main)
        bf_precompiled(${name} tests)
        gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 240)
      endif()
    endif()
  endforeach()
endfunction()

# benches/*.cpp and benches/AREA/*.cpp make the one program "benches" that ./bench runs.
function(bf_benches)
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/benches/*.cpp)
  if(files AND NOT BF_SANITIZE)
    add_executable(benches ${files})
    bf_precompiled(benches engine)
    target_link_libraries(benches PRIVATE ${BF_GAME} ${BF_SERVER})
    if(TARGET brackenfall-server)
      add_dependencies(benches brackenfall-server)
    endif()
  endif()
endfunction()
