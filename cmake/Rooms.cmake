# A room is a folder below src with one library. Its headers are included by their path below src, and are
# found only by rooms that name it under NEEDS, so an include against the order of the rooms doesn't compile.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(nlohmann_json REQUIRED)

# Precompiled headers: the standard library for every room, and nlohmann-json on top for rooms with JSON.
add_library(pch_std OBJECT ${CMAKE_CURRENT_LIST_DIR}/empty.cpp)
target_precompile_headers(pch_std PRIVATE ${CMAKE_CURRENT_LIST_DIR}/std.h)
add_library(pch_json OBJECT ${CMAKE_CURRENT_LIST_DIR}/empty.cpp)
target_precompile_headers(pch_json PRIVATE ${CMAKE_CURRENT_LIST_DIR}/std.h <nlohmann/json.hpp>)

# outside(NAME MODULE...): a library of other people's by its pkg-config modules. Only their folders and files
# count: their extra definitions would shut out the precompiled headers.
function(outside name)
  pkg_check_modules(${name} REQUIRED ${ARGN})
  add_library(${name} INTERFACE IMPORTED GLOBAL)
  target_include_directories(${name} SYSTEM INTERFACE ${${name}_INCLUDE_DIRS})
  target_link_directories(${name} INTERFACE ${${name}_LIBRARY_DIRS})
  target_link_libraries(${name} INTERFACE ${${name}_LIBRARIES})
endfunction()

function(strict target)
  target_compile_options(${target} PRIVATE -Wall -Wextra -Wshadow=local -Wnon-virtual-dtor -Wno-missing-field-initializers)
endfunction()
strict(pch_std)
strict(pch_json)

# room(NAME [JSON] [TEST_PARTS count] [NEEDS room...] [USES library...])
# Builds the room in this folder from all its sources. JSON: its sources include nlohmann/json.hpp.
# NEEDS: the rooms whose headers it may include. USES: other people's libraries, for this room alone.
# Folders in it without a CMakeLists.txt of their own belong to it. When one is called `tests`, its sources become
# the program NAME-tests, which ctest runs; TEST_PARTS: in so many parts side by side, as it takes long.
function(room name)
  cmake_parse_arguments(ROOM "JSON" "TEST_PARTS" "NEEDS;USES" ${ARGN})
  file(GLOB sources CONFIGURE_DEPENDS *.cpp)
  file(GLOB folders LIST_DIRECTORIES true CONFIGURE_DEPENDS *)
  foreach(folder ${folders})
    cmake_path(GET folder FILENAME leaf)
    if(IS_DIRECTORY ${folder} AND NOT leaf STREQUAL tests AND NOT EXISTS ${folder}/CMakeLists.txt)
      file(GLOB inside CONFIGURE_DEPENDS ${folder}/*.cpp)
      list(APPEND sources ${inside})
    endif()
  endforeach()
  add_library(${name} STATIC ${sources})
  strict(${name})
  set(pch pch_std)
  if(ROOM_JSON)
    set(pch pch_json)
  endif()
  target_precompile_headers(${name} REUSE_FROM ${pch})
  target_link_libraries(${name} PUBLIC ${ROOM_NEEDS} Threads::Threads PRIVATE ${ROOM_USES})

  file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR})
  set(headers ${CMAKE_BINARY_DIR}/headers/${name})
  cmake_path(GET path PARENT_PATH parent)
  file(MAKE_DIRECTORY ${headers}/${parent})
  file(CREATE_LINK ${CMAKE_CURRENT_SOURCE_DIR} ${headers}/${path} SYMBOLIC)
  target_include_directories(${name} PUBLIC ${headers})

  file(GLOB tests CONFIGURE_DEPENDS tests/*.cpp)
  if(tests)
    add_executable(${name}-tests ${tests})
    strict(${name}-tests)
    target_precompile_headers(${name}-tests REUSE_FROM pch_json)
    target_link_libraries(${name}-tests PRIVATE ${name} testkit clublib)
    add_dependencies(${name}-tests package)
    if(NOT ROOM_TEST_PARTS)
      set(ROOM_TEST_PARTS 1)
    endif()
    foreach(part RANGE 1 ${ROOM_TEST_PARTS})
      set(test ${name})
      if(ROOM_TEST_PARTS GREATER 1)
        set(test ${name}-${part})
      endif()
      math(EXPR index "${part} - 1")
      set(folder ${CMAKE_CURRENT_BINARY_DIR}/${test})
      file(MAKE_DIRECTORY ${folder})
      add_test(NAME ${test} COMMAND ${name}-tests --gtest_brief=1 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
      set_tests_properties(${test} PROPERTIES ENVIRONMENT
        "TEST_TMPDIR=${folder};GTEST_TOTAL_SHARDS=${ROOM_TEST_PARTS};GTEST_SHARD_INDEX=${index}")
    endforeach()
  endif()
endfunction()

# program(NAME [NEEDS room...] [USES library...]): a program from the sources in this folder.
function(program name)
  cmake_parse_arguments(PROGRAM "" "" "NEEDS;USES" ${ARGN})
  file(GLOB sources CONFIGURE_DEPENDS *.cpp)
  add_executable(${name} ${sources})
  strict(${name})
  target_precompile_headers(${name} REUSE_FROM pch_json)
  target_link_libraries(${name} PRIVATE ${PROGRAM_NEEDS} ${PROGRAM_USES})
  if(CLUB_SANITIZE)
    target_sources(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests/kit/Leaks.cpp)
  endif()
endfunction()
