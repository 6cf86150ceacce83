# One library for each folder of the code: every .cpp below it belongs to it, nobody lists files. EXCEPT names folders
# below it that are libraries of their own. Where a program starts is a main.cc, which is in no library.
set(OWN_WARNINGS -Wall -Wextra -Werror -Wno-missing-field-initializers)

function(add_module name)
  cmake_parse_arguments(ARG "" "" "FOLDERS;EXCEPT;LINK" ${ARGN})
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
    set(scope PUBLIC)
    target_compile_options(${name} PRIVATE ${OWN_WARNINGS})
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
    DEPENDS ${proto})
  add_library(${name} STATIC ${wire}/${stem}.pb.cc ${wire}/${stem}.pb.h)
  target_include_directories(${name} SYSTEM PUBLIC ${wire})
  target_link_libraries(${name} PUBLIC protobuf::libprotobuf)
endfunction()
