# Checks that src/ also compiles where WCHAR is wchar_t, as on Windows: a text without TEXT() fails here. Each source is
# checked again when it or one of its headers changed.
set(compile ${CMAKE_CXX_COMPILER} -std=c++20 -fshort-wchar
            -I ${PROJECT_SOURCE_DIR}/src -I ${PROJECT_SOURCE_DIR}/platform/include)
set(settings "-D$<JOIN:$<TARGET_PROPERTY:qir_common,INTERFACE_COMPILE_DEFINITIONS>,;-D>")

# Reading the headers that nearly every source needs takes most of the time, so that is done once.
set(common ${CMAKE_BINARY_DIR}/ready_for_windows/common.h)
file(CONFIGURE OUTPUT ${common} CONTENT
  "#include <windows.h>\n#include <algorithm>\n#include <map>\n#include <memory>\n#include <string>\n#include <vector>\n")
add_custom_command(
  OUTPUT ${common}.gch
  COMMAND ${compile} -x c++-header ${common} -o ${common}.gch -MD -MF ${common}.d -MT ${common}.gch
  DEPENDS ${common}
  DEPFILE ${common}.d
  COMMENT "Reading common headers for Windows"
  COMMAND_EXPAND_LISTS VERBATIM)

file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/*.cpp)
set(stamps)
foreach(source ${sources})
  file(RELATIVE_PATH name ${PROJECT_SOURCE_DIR}/src ${source})
  set(stamp ${CMAKE_BINARY_DIR}/ready_for_windows/${name}.checked)
  get_filename_component(folder ${stamp} DIRECTORY)
  file(MAKE_DIRECTORY ${folder})
  add_custom_command(
    OUTPUT ${stamp}
    COMMAND ${compile} "${settings}" -fsyntax-only -include ${common} -MD -MF ${stamp}.d -MT ${stamp} ${source}
    COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
    DEPENDS ${source} ${common}.gch
    DEPFILE ${stamp}.d
    COMMENT "Checking ${name} for Windows"
    COMMAND_EXPAND_LISTS VERBATIM)
  list(APPEND stamps ${stamp})
endforeach()
add_custom_target(ready_for_windows ALL DEPENDS ${stamps})
