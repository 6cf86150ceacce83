# One library for each folder of the code: every .cpp below it belongs to it, nobody lists files. EXCEPT names folders
# below it that are libraries of their own. Where a program starts is a main.cc, which is in no library. OFTEN_RUN is what
# each frame and each move of a game runs through: tests compile it well, too. MAKES_DATA is what the build itself waits
# for: the sanitizers would take it longer than all else.
set(OWN_WARNINGS -Wall -Wextra -Werror -Wno-missing-field-initializers)

# Headers that are read once for all targets that use them: `target_precompile_headers(NAME REUSE_FROM precompiled)`.
# What is compiled with other options needs a set of its own.
function(add_precompiled name header)
  add_library(${name} OBJECT ${PROJECT_SOURCE_DIR}/cmake/precompiled/Nothing.cpp)
  target_compile_options(${name} PRIVATE ${OWN_WARNINGS} ${ARGN})
  target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR})
  target_precompile_headers(${name} PRIVATE ${PROJECT_SOURCE_DIR}/cmake/precompiled/${header})
endfunction()
add_precompiled(precompiled Headers.h)
if(SANITIZE)
  # Most code runs so seldom in tests that compiling it well takes longer than it saves.
  set(SELDOM_RUN -O0)
  add_precompiled(precompiled_seldom Headers.h ${SELDOM_RUN})
else()
  add_library(precompiled_seldom ALIAS precompiled)
endif()
add_precompiled(precompiled_tests TestHeaders.h ${SELDOM_RUN})
target_link_libraries(precompiled_tests PRIVATE GTest::gmock)

# The files of a folder are compiled as one, because most of the work lies in the headers that they share. So names in their
# unnamed namespaces differ within a folder. In these folders they don't, and each file is compiled by itself.
set(COMPILED_BY_FILE "^engine/(core|drawing/text|files|network)$|^game/items/(collectors|emitters|groups|large|obstacles)")
function(compile_by_folder target)
  get_target_property(sources ${target} SOURCES)
  foreach(source ${sources})
    get_filename_component(folder ${source} DIRECTORY)
    file(RELATIVE_PATH folder ${PROJECT_SOURCE_DIR} ${folder})
    if(NOT folder MATCHES ${COMPILED_BY_FILE})
      string(MAKE_C_IDENTIFIER ${folder} group)
      set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group})
    endif()
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
endfunction()

function(add_module name)
  cmake_parse_arguments(ARG "OFTEN_RUN;MAKES_DATA" "" "FOLDERS;EXCEPT;LINK" ${ARGN})
  set(sources)
  foreach(folder ${ARG_FOLDERS})
    get_filename_component(folder ${folder} ABSOLUTE)
    file(GLOB_RECURSE found CONFIGURE_DEPENDS ${folder}/*.cpp)
    list(APPEND sources ${found})
  endforeach()
  foreach(folder ${ARG_EXCEPT})
    list(FILTER sources EXCLUDE REGEX "/${folder}/")
  endforeach()
  if(sources)
    add_library(${name} STATIC ${sources})
    compile_by_folder(${name})
    set(scope PUBLIC)
    if(ARG_MAKES_DATA)
      target_compile_options(${name} PRIVATE ${OWN_WARNINGS} -O2 -fno-sanitize=all)
    elseif(ARG_OFTEN_RUN)
      target_compile_options(${name} PRIVATE ${OWN_WARNINGS})
      target_precompile_headers(${name} REUSE_FROM precompiled)
    else()
      target_compile_options(${name} PRIVATE ${OWN_WARNINGS} ${SELDOM_RUN})
      target_precompile_headers(${name} REUSE_FROM precompiled_seldom)
    endif()
  else()
    add_library(${name} INTERFACE)
    set(scope INTERFACE)
  endif()
  target_include_directories(${name} ${scope} ${PROJECT_SOURCE_DIR})
  target_link_libraries(${name} ${scope} ${ARG_LINK})
endfunction()

# The C++ code of a .proto file, compiled apart, without our warnings.
function(add_wire_module name proto)
  get_filename_component(stem ${proto} NAME_WE)
  set(wire ${CMAKE_CURRENT_BINARY_DIR}/wire)
  file(MAKE_DIRECTORY ${wire})
  add_custom_command(
    OUTPUT ${wire}/${stem}.pb.cc ${wire}/${stem}.pb.h
    COMMAND protobuf::protoc --cpp_out=${wire} -I ${CMAKE_CURRENT_SOURCE_DIR} ${proto}
    DEPENDS ${proto}
    VERBATIM)
  add_library(${name} STATIC ${wire}/${stem}.pb.cc ${wire}/${stem}.pb.h)
  target_compile_options(${name} PRIVATE ${SELDOM_RUN})
  target_include_directories(${name} SYSTEM PUBLIC ${wire})
  target_link_libraries(${name} PUBLIC protobuf::libprotobuf)
endfunction()
