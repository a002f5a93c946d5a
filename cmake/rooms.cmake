# The house: each folder is a room, a library of its own whose sources are found by name.
#
#   x.cpp, x.h         code of the room
#   x_test.cpp         its tests
#   x_story.cpp        its stories: errands played on the real screens
#   x_fuzz.cpp         gives any bytes whatever to what it reads from outside: see fuzz/
#   main.cpp           a program of its own, not part of the library
#   scenes/*.qml       its screens, found by their file's name; every other *.qml is a QML type of the room
#
# `#include "shell/popup.h"` works only where the room `shell` may be seen: a room's door is a folder
# that holds nothing but a link to it, and only the rooms below are handed the path of that door.

# This message header has an attribute that moc cannot read, and nothing that it needs.
set(CMAKE_AUTOMOC_MOC_OPTIONS -DGOOGLE_PROTOBUF_INCLUDED_quillongames_2fapi_2fliveops_2foperation_2eproto)

# A room's moc need not wait until the rooms above are linked.
set(CMAKE_AUTOGEN_ORIGIN_DEPENDS OFF)

# Several files are compiled as one, since most of a file's cost is what it includes. A batch ends where a file's name says
# so: a new file changes its own batch and no other. No path of this checkout occurs, so that the compiler's cache serves
# every checkout. `before` goes before each file; @count@ is then its number.
function(veltra_batches result target from files before)
  set(batches "")
  set(count 0)
  foreach(file IN LISTS files)
    if(count EQUAL 0)
      string(REPLACE "/" "_" name ${file})
      set(batch ${CMAKE_BINARY_DIR}/together/${target}/${name})
      list(APPEND batches ${batch})
      set(text_${batch} "")
    endif()
    math(EXPR count "${count} + 1")
    string(CONFIGURE "${before}" before_this @ONLY)
    string(APPEND text_${batch} "${before_this}#include \"${from}${file}\"\n")
    string(MD5 hash ${file})
    if(count GREATER_EQUAL 12 OR (count GREATER_EQUAL 4 AND hash MATCHES "^[0-4]"))
      set(count 0)
    endif()
  endforeach()
  foreach(batch IN LISTS batches)
    file(CONFIGURE OUTPUT ${batch} CONTENT "${text_${batch}}" @ONLY)
  endforeach()
  set(${result} "${batches}" PARENT_SCOPE)
endfunction()

# A room's files, included through its door. Names in an anonymous namespace are therefore the room's: give them names that
# no other file has. A file that opens a whole package of messages stays alone.
function(veltra_together result target room folder)
  list(SORT ARGN)
  set(all "")
  set(together "")
  foreach(source IN LISTS ARGN)
    file(RELATIVE_PATH inside ${folder} ${source})
    file(STRINGS ${source} opens REGEX "^using namespace (quillongames|iam|chat|storage)" LIMIT_COUNT 1)
    if(opens)
      veltra_batches(alone ${target} ${room}/ ${inside} "")
      list(APPEND all ${alone})
    else()
      list(APPEND together ${inside})
    endif()
  endforeach()
  veltra_batches(batches ${target} ${room}/ "${together}" "")
  set(${result} ${all} ${batches} PARENT_SCOPE)
endfunction()

set(VELTRA_ROOMS "")       # all rooms so far, lowest first
set(VELTRA_GAME_ROOMS "")

add_library(veltra_qt INTERFACE)
target_link_libraries(veltra_qt INTERFACE Qt6::Core Qt6::Gui Qt6::Qml Qt6::Quick Qt6::Network Qt6::Multimedia
  Qt6::WebSockets Threads::Threads)

# One precompiled header for all: a differing -D would make the compiler ignore it, hence DEFINE_SYMBOL below.
file(WRITE ${CMAKE_BINARY_DIR}/pch/pch.cpp "")
add_library(veltra_pch STATIC ${CMAKE_BINARY_DIR}/pch/pch.cpp)
target_link_libraries(veltra_pch PRIVATE veltra_qt)
target_precompile_headers(veltra_pch PRIVATE ${PROJECT_SOURCE_DIR}/cmake/pch.h)
# It holds the paths of this checkout: let the compiler's cache take this sum for it, which is the same everywhere.
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS cmake/pch.h)
file(SHA256 ${PROJECT_SOURCE_DIR}/cmake/pch.h sum)
foreach(kind gch pch)
  file(CONFIGURE OUTPUT CMakeFiles/veltra_pch.dir/cmake_pch.hxx.${kind}.sum CONTENT "${sum} ${Qt6_VERSION}\n")
endforeach()

function(veltra_door room folder)
  file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/doors/${room})
  file(CREATE_LINK ${folder} ${CMAKE_BINARY_DIR}/doors/${room}/${room} SYMBOLIC)
  add_library(${room}_door INTERFACE)
  target_include_directories(${room}_door INTERFACE ${CMAKE_BINARY_DIR}/doors/${room})
endfunction()

function(veltra_has_word result word)
  set(${result} OFF PARENT_SCOPE)
  foreach(file IN LISTS ARGN)
    file(STRINGS ${file} found REGEX "${word}" LIMIT_COUNT 1)
    if(found)
      set(${result} ON PARENT_SCOPE)
      return()
    endif()
  endforeach()
endfunction()

# One room: its library from `folder`, seeing the rooms listed after it.
function(veltra_room room folder)
  set(sees ${ARGN})
  file(GLOB_RECURSE headers CONFIGURE_DEPENDS ${folder}/*.h)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  file(GLOB_RECURSE screens CONFIGURE_DEPENDS ${folder}/*.qml)
  file(GLOB_RECURSE packed CONFIGURE_DEPENDS ${folder}/packed/*)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  set(tests ${sources})
  set(readers ${sources})
  list(FILTER sources EXCLUDE REGEX "_(test|story|fuzz)\\.cpp$")
  list(FILTER readers INCLUDE REGEX "_fuzz\\.cpp$")
  set_property(GLOBAL APPEND PROPERTY veltra_all_readers ${readers})
  list(FILTER tests INCLUDE REGEX "_(test|story)\\.cpp$")
  veltra_door(${room} ${folder})

  veltra_together(batches ${room} ${room} ${folder} ${sources})
  if(NOT batches)
    file(WRITE ${CMAKE_BINARY_DIR}/empty/${room}.cpp "")
    set(batches ${CMAKE_BINARY_DIR}/empty/${room}.cpp)
  endif()
  add_library(${room} SHARED ${batches} ${headers})
  set_target_properties(${room} PROPERTIES DEFINE_SYMBOL "" FOLDER rooms)
  target_link_libraries(${room} PUBLIC veltra_qt protocol ${room}_door)
  # Only the doors of the rooms above: whoever links the room links those too, but none waits until they are built.
  foreach(seen IN LISTS sees)
    target_link_libraries(${room} PRIVATE ${seen}_door INTERFACE ${seen})
  endforeach()
  target_precompile_headers(${room} REUSE_FROM veltra_pch)

  # moc looks only for changes in the headers that it knows: when there are others, have it look anew.
  set(known "")
  set(list ${CMAKE_BINARY_DIR}/headers/${room}.txt)
  if(EXISTS ${list})
    file(READ ${list} known)
  endif()
  if(NOT known STREQUAL headers)
    file(WRITE ${list} "${headers}")
    file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${room}_autogen/timestamp
      ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${room}_autogen.dir/ParseCache.txt)
  endif()
  veltra_has_word(objects "Q_OBJECT|Q_GADGET|Q_NAMESPACE" ${headers} ${sources})
  if(objects)
    set_target_properties(${room} PROPERTIES AUTOMOC ON)
  endif()
  veltra_has_word(elements "QML_(ELEMENT|NAMED_ELEMENT|SINGLETON|ANONYMOUS)" ${headers})
  if(elements OR screens)
    veltra_qml(${room} ${folder} "${headers}" "${screens}")
  endif()
  if(packed)
    qt_add_resources(${room} ${room}_packed PREFIX "/packed" BASE ${folder}/packed FILES ${packed})
  endif()

  veltra_together(tests ${room}_tests ${room} ${folder} ${tests})
  set_property(GLOBAL PROPERTY veltra_tests_${room} "${tests}")
  set_property(GLOBAL APPEND PROPERTY veltra_all_screens ${screens})
  set_property(GLOBAL APPEND PROPERTY veltra_all_headers ${headers})
  set_property(GLOBAL APPEND PROPERTY veltra_all_rooms ${room})
endfunction()

# Qt starts a process to copy each QML file, half a minute in all whenever a file comes or goes. CMake can do it itself.
macro(execute_process)
  if("${ARGV3}" STREQUAL "copy_if_different")
    file(COPY_FILE "${ARGV4}" "${ARGV5}" ONLY_IF_DIFFERENT)
  else()
    _execute_process(${ARGV})
  endif()
endmacro()

# The room's QML module, named like the room, under qrc:/rooms.
function(veltra_qml room folder headers screens)
  set(files "")
  foreach(screen IN LISTS screens)
    file(RELATIVE_PATH alias ${folder} ${screen})
    file(RELATIVE_PATH listed ${CMAKE_CURRENT_SOURCE_DIR} ${screen})
    set_source_files_properties(${listed} PROPERTIES QT_RESOURCE_ALIAS ${alias})
    file(STRINGS ${screen} singleton REGEX "^pragma Singleton" LIMIT_COUNT 1)
    if(singleton)
      set_source_files_properties(${listed} PROPERTIES QT_QML_SINGLETON_TYPE TRUE)
    endif()
    list(APPEND files ${listed})
  endforeach()
  set_target_properties(${room} PROPERTIES AUTOMOC ON)
  # For players, QML is compiled ahead: to bytecode, and all that a room has as one file.
  set(ahead NO_CACHEGEN)
  if(CMAKE_BUILD_TYPE STREQUAL "Release")
    set(ahead "")
  endif()
  qt_add_qml_module(${room} URI ${room} VERSION 1.0 RESOURCE_PREFIX /rooms NO_PLUGIN ${ahead} NO_LINT
    OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/qml/${room} QML_FILES ${files})
  set_target_properties(${room} PROPERTIES
    QT_QMLCACHEGEN_ARGUMENTS --only-bytecode UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
  get_target_property(compiled ${room} SOURCES)
  list(FILTER compiled INCLUDE REGEX "/qmlcache/")
  set_source_files_properties(${compiled} PROPERTIES UNITY_GROUP qml)
  # The generated registration includes headers by their bare name.
  set(folders ${folder})
  foreach(header IN LISTS headers)
    get_filename_component(place ${header} DIRECTORY)
    list(APPEND folders ${place})
  endforeach()
  list(REMOVE_DUPLICATES folders)
  string(TOLOWER ${room} lower)
  set_source_files_properties(${CMAKE_CURRENT_BINARY_DIR}/${lower}_qmltyperegistrations.cpp
    PROPERTIES INCLUDE_DIRECTORIES "${folders}")
endfunction()

# Libraries from outside that only one room may use. Some hold nothing but packed files: no symbol asks for them.
function(veltra_uses room)
  if(TARGET ${room})
    # Pictures are for those who run the room: it compiles without waiting for them.
    set(links PRIVATE ${ARGN})
    if("${ARGN}" STREQUAL "art")
      set(links INTERFACE art)
    endif()
    target_link_libraries(${room} ${links})
    target_link_options(${room} PRIVATE -Wl,--no-as-needed)
    if(NOT room IN_LIST VELTRA_WORKSHOPS)
      set_property(GLOBAL APPEND PROPERTY veltra_outside ${ARGN})
    endif()
  endif()
endfunction()

# A program made of all rooms in one piece, with gRPC and protobuf in it. It starts much sooner than one that must first
# find and bind a hundred libraries, as the tests do.
function(veltra_program name)
  add_executable(${name} ${ARGN})
  get_property(outside GLOBAL PROPERTY veltra_outside)
  list(REMOVE_ITEM outside art PkgConfig::GRPC)
  set(archives protobuf ${GRPC_STATIC_LIBRARIES})
  list(FILTER archives INCLUDE REGEX "^(protobuf|grpc.*|gpr|upb|address_sorting|re2|cares|absl_.*)$")
  list(REMOVE_DUPLICATES archives)
  list(TRANSFORM archives REPLACE "(.+)" "-l:lib\\1.a")
  set(rooms ${VELTRA_ROOMS} ${VELTRA_GAME_ROOMS})
  foreach(piece art protocol ${rooms})
    target_sources(${name} PRIVATE $<TARGET_OBJECTS:${piece}>)
  endforeach()
  list(TRANSFORM rooms APPEND _door OUTPUT_VARIABLE doors)
  target_link_libraries(${name} PRIVATE veltra_qt ${doors} ${outside}
    -Wl,--start-group ${archives} -Wl,--end-group ssl crypto z)
  target_include_directories(${name} SYSTEM PRIVATE $<TARGET_PROPERTY:protocol,INTERFACE_INCLUDE_DIRECTORIES>)
  add_dependencies(${name} ${rooms})
  # Without unused code and with short tables of addresses, which mold writes in a form that Debian refuses.
  target_link_options(${name} PRIVATE -fuse-ld=bfd -Wl,--gc-sections,-z,pack-relative-relocs)
  target_precompile_headers(${name} REUSE_FROM veltra_pch)
  set_target_properties(${name} PROPERTIES POSITION_INDEPENDENT_CODE OFF)
endfunction()

# A room of plain C++, for both sides of the wire: it is given neither Qt nor the messages, so an include of them fails.
macro(veltra_plain_room room)
  if(EXISTS ${PROJECT_SOURCE_DIR}/${room})
    set(folder ${PROJECT_SOURCE_DIR}/${room})
    file(GLOB_RECURSE headers CONFIGURE_DEPENDS ${folder}/*.h)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    set(tests ${sources})
    list(FILTER sources EXCLUDE REGEX "_test\\.cpp$")
    list(FILTER tests INCLUDE REGEX "_test\\.cpp$")
    veltra_door(${room} ${folder})
    veltra_together(batches ${room} ${room} ${folder} ${sources})
    add_library(${room} SHARED ${batches} ${headers})
    set_target_properties(${room} PROPERTIES FOLDER rooms)
    target_link_libraries(${room} PUBLIC ${room}_door)
    veltra_together(tests ${room}_tests ${room} ${folder} ${tests})
    set_property(GLOBAL PROPERTY veltra_tests_${room} "${tests}")
    set_property(GLOBAL APPEND PROPERTY veltra_all_rooms ${room})
    list(APPEND VELTRA_ROOMS ${room})
    list(APPEND VELTRA_PLAIN_ROOMS ${room})
  endif()
endmacro()

# One floor of the house, its rooms from left to right.
macro(veltra_floor)
  foreach(room ${ARGN})
    if(EXISTS ${PROJECT_SOURCE_DIR}/${room})
      veltra_room(${room} ${PROJECT_SOURCE_DIR}/${room} ${VELTRA_ROOMS})
      list(APPEND VELTRA_ROOMS ${room})
    endif()
  endforeach()
endmacro()

# Games see the house but never one another.
macro(veltra_games)
  file(GLOB games CONFIGURE_DEPENDS LIST_DIRECTORIES true ${PROJECT_SOURCE_DIR}/games/*)
  foreach(folder ${games} ${PROJECT_SOURCE_DIR}/bingo ${PROJECT_SOURCE_DIR}/slots
      ${PROJECT_SOURCE_DIR}/videobingo ${PROJECT_SOURCE_DIR}/minigames)
    if(IS_DIRECTORY ${folder})
      get_filename_component(game ${folder} NAME)
      veltra_room(${game} ${folder} ${VELTRA_ROOMS})
      list(APPEND VELTRA_GAME_ROOMS ${game})
    endif()
  endforeach()
endmacro()

# A room for those who build: it is linked into tests, never into the client.
macro(veltra_workshop room)
  if(EXISTS ${PROJECT_SOURCE_DIR}/${room})
    if(${room} STREQUAL localportal)
      veltra_room(${room} ${PROJECT_SOURCE_DIR}/${room} ${VELTRA_PLAIN_ROOMS} engine)
      target_link_libraries(${room} PUBLIC PkgConfig::GRPC SQLite::SQLite3)
    else()
      veltra_room(${room} ${PROJECT_SOURCE_DIR}/${room} localportal ${VELTRA_PLAIN_ROOMS} engine core net)
      target_link_libraries(${room} PUBLIC GTest::gtest)
      add_library(stage_main OBJECT EXCLUDE_FROM_ALL ${PROJECT_SOURCE_DIR}/stage/main.cpp)  # of every test program
      target_link_libraries(stage_main PRIVATE stage)
      target_precompile_headers(stage_main REUSE_FROM veltra_pch)
    endif()
    list(APPEND VELTRA_WORKSHOPS ${room})
  endif()
endmacro()

# The tests of a room: one program that holds its tests and stories.
function(veltra_tests room)
  get_property(tests GLOBAL PROPERTY veltra_tests_${room})
  if(NOT tests)
    return()
  endif()
  add_executable(${room}_tests EXCLUDE_FROM_ALL ${tests} $<TARGET_OBJECTS:stage_main>)
  target_link_libraries(${room}_tests PRIVATE ${room} ${ARGN} GTest::gtest GTest::gmock)
  target_link_options(${room}_tests PRIVATE -Wl,--no-as-needed)
  target_precompile_headers(${room}_tests REUSE_FROM veltra_pch)
  set_target_properties(${room}_tests PROPERTIES POSITION_INDEPENDENT_CODE OFF RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/tests)
  set_property(GLOBAL APPEND PROPERTY veltra_all_tests ${room}_tests)
endfunction()

# Refuses a name that stands for two things of one kind: a screen or QML type, or a service.
function(veltra_refuse_doubles kind names)
  set(seen "")
  foreach(name IN LISTS names)
    if(name IN_LIST seen)
      message(FATAL_ERROR "Two ${kind} are called ${name}. Give the new one a name of its own.")
    endif()
    list(APPEND seen ${name})
  endforeach()
endfunction()

# Checks what must be unique in the whole app, then adds the tests.
function(veltra_finish)
  get_property(screens GLOBAL PROPERTY veltra_all_screens)
  get_property(headers GLOBAL PROPERTY veltra_all_headers)
  set(types "")
  set(services "")
  foreach(screen IN LISTS screens)
    get_filename_component(name ${screen} NAME_WE)
    list(APPEND types ${name})
  endforeach()
  foreach(header IN LISTS headers)
    file(READ ${header} text)
    string(REGEX MATCHALL "class [A-Za-z_]+[^;{}]*{[ \n]*Q_OBJECT[ \n]*QML_ELEMENT" found "${text}")
    list(TRANSFORM found REPLACE "^class ([A-Za-z_]+).*" "\\1")
    list(APPEND types ${found})
    string(REGEX MATCHALL "(class|struct) [A-Za-z_]+ : public (engine::)?Service " found "${text}")
    list(TRANSFORM found REPLACE "^[a-z]+ ([A-Za-z_]+).*" "\\1")
    list(APPEND services ${found})
  endforeach()
  veltra_refuse_doubles("QML types" "${types}")
  veltra_refuse_doubles("services" "${services}")

  if(NOT VELTRA_TESTS)
    return()
  endif()
  get_property(rooms GLOBAL PROPERTY veltra_all_rooms)
  foreach(room IN LISTS rooms)
    veltra_tests(${room} stage)
  endforeach()
  get_property(programs GLOBAL PROPERTY veltra_all_tests)
  add_custom_target(tests DEPENDS ${programs})
endfunction()
