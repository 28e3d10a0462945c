# Checks that src/ would compile on Windows, as far as that can be seen here. Clang reads each source as for that system,
# with the headers of platform/: WCHAR is wchar_t, LONG is long, and <windows.h> brings its macros. A text without TEXT()
# fails, and so do std::max(LONG, int) and a variable called "small". The containers are those of a Debug build, whose
# constructors are no constants there either. Nothing is compiled or linked.
find_program(CLANG NAMES clang++ REQUIRED)
set(work ${CMAKE_BINARY_DIR}/ready_for_windows)

# The standard library is this machine's. __ILP32__ tells its headers that long has 32 bits, and makes them ask for one
# more file; -ffreestanding takes uintptr_t from the compiler instead of from them.
set(library_folders ${CMAKE_CXX_IMPLICIT_INCLUDE_DIRECTORIES})
list(FILTER library_folders EXCLUDE REGEX "^/usr/lib/")  # the compiler's own
list(TRANSFORM library_folders PREPEND -idirafter)
file(CONFIGURE OUTPUT ${work}/gnu/stubs-x32.h CONTENT "")
set(compile ${CLANG} --target=x86_64-pc-windows-msvc -std=c++20 -Wall -Werror -fno-ms-compatibility -fno-ms-extensions
            -fno-delayed-template-parsing -fgnuc-version=4.2.1 -D_GNU_SOURCE -D_GLIBCXX_DEBUG -D__ILP32__
            -ffreestanding ${library_folders}
            -I ${work} -I ${PROJECT_SOURCE_DIR}/src -I ${PROJECT_SOURCE_DIR}/platform/include
            "-D$<JOIN:$<TARGET_PROPERTY:qir_rooms,INTERFACE_COMPILE_DEFINITIONS>,$<SEMICOLON>-D>")

# Reading the headers that nearly every source needs takes most of the time, so that is done once.
set(common ${work}/common.h)
file(CONFIGURE OUTPUT ${common} CONTENT
  "#include <algorithm>\n#include <map>\n#include <memory>\n#include <string>\n#include <vector>\n")
add_custom_command(
  OUTPUT ${common}.pch
  COMMAND "${compile}" -x c++-header ${common} -o ${common}.pch -MD -MF ${common}.d -MT ${common}.pch
  DEPENDS ${common}
  DEPFILE ${common}.d
  COMMENT "Reading common headers for Windows"
  COMMAND_EXPAND_LISTS VERBATIM)

file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/*.cpp)
set(stamps)
foreach(source ${sources})
  file(RELATIVE_PATH name ${PROJECT_SOURCE_DIR}/src ${source})
  set(stamp ${work}/${name}.checked)
  get_filename_component(folder ${stamp} DIRECTORY)
  file(MAKE_DIRECTORY ${folder})
  add_custom_command(
    OUTPUT ${stamp}
    COMMAND "${compile}" -fsyntax-only -include-pch ${common}.pch -MD -MF ${stamp}.d -MT ${stamp} ${source}
    COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
    DEPENDS ${source} ${common}.pch
    DEPFILE ${stamp}.d
    COMMENT "Checking ${name} for Windows"
    COMMAND_EXPAND_LISTS VERBATIM)
  list(APPEND stamps ${stamp})
endforeach()
add_custom_target(ready_for_windows ALL DEPENDS ${stamps})
