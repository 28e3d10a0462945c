# Checks that src/ also compiles where WCHAR is wchar_t, as on Windows: a text without TEXT() fails here. Each source is
# checked again when it or one of its headers changed.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/*.cpp)
set(settings $<TARGET_PROPERTY:qir_common,INTERFACE_COMPILE_DEFINITIONS>)
set(stamps)
foreach(source ${sources})
  file(RELATIVE_PATH name ${PROJECT_SOURCE_DIR}/src ${source})
  set(stamp ${CMAKE_BINARY_DIR}/ready_for_windows/${name}.checked)
  get_filename_component(folder ${stamp} DIRECTORY)
  file(MAKE_DIRECTORY ${folder})
  add_custom_command(
    OUTPUT ${stamp}
    COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 -fsyntax-only -fshort-wchar "-D$<JOIN:${settings},;-D>"
            -I ${PROJECT_SOURCE_DIR}/src -I ${PROJECT_SOURCE_DIR}/platform/include
            -MD -MF ${stamp}.d -MT ${stamp} ${source}
    COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
    DEPENDS ${source}
    DEPFILE ${stamp}.d
    COMMENT "Checking ${name} for Windows"
    COMMAND_EXPAND_LISTS VERBATIM)
  list(APPEND stamps ${stamp})
endforeach()
add_custom_target(ready_for_windows ALL DEPENDS ${stamps})
