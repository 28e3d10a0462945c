# Resource libraries are made of folders of .rc files: one file for each subject, in UTF-8, picked up by itself. They are
# compiled as one source, because neighbouring string ids share a block of the string table.
#
#     add_resource_library(enUS LANGUAGE 9 1 FOLDERS shared english [INTO folder])

set(RESOURCE_DEFINITIONS VERSION_MAJOR=${PROJECT_VERSION_MAJOR} VERSION_MINOR=${PROJECT_VERSION_MINOR}
                         VERSION_PATCH=${PROJECT_VERSION_PATCH})

# Writes that one source, <name>.rc, and lists the icons, bitmaps and manifests that it embeds.
function(write_resource_source name language folders embedded_result)
  list(JOIN language ", " language)
  set(source "#include <winresrc.h>\nLANGUAGE ${language}\n")
  set(embedded)
  foreach(folder ${folders})
    file(GLOB subjects CONFIGURE_DEPENDS ${folder}/*.rc)
    foreach(subject ${subjects})
      string(APPEND source "#include \"${subject}\"\n")
    endforeach()
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${folder}/*.ico ${folder}/*.bmp ${folder}/*.manifest)
    list(APPEND embedded ${files})
  endforeach()
  file(CONFIGURE OUTPUT ${name}.rc CONTENT "${source}" @ONLY)
  set(${embedded_result} ${embedded} PARENT_SCOPE)
endfunction()

if(WIN32)
  string(APPEND CMAKE_RC_FLAGS " /c65001")

  # Puts resources into a library, which becomes one of the driver's files. The linker adds no manifest of its own.
  function(add_resources target)
    cmake_parse_arguments(LIBRARY "" "" "LANGUAGE;FOLDERS" ${ARGN})
    write_resource_source(${target} "${LIBRARY_LANGUAGE}" "${LIBRARY_FOLDERS}" embedded)
    set(source ${CMAKE_CURRENT_BINARY_DIR}/${target}.rc)
    target_sources(${target} PRIVATE ${source})
    set_source_files_properties(${source} PROPERTIES
      COMPILE_DEFINITIONS "${RESOURCE_DEFINITIONS}"
      INCLUDE_DIRECTORIES "${PROJECT_SOURCE_DIR}/src;${PROJECT_SOURCE_DIR}/resources;${PROJECT_SOURCE_DIR}/resources/shared"
      OBJECT_DEPENDS "${embedded}")
    target_link_options(${target} PRIVATE /MANIFEST:NO)
    set_target_properties(${target} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${DRIVER_FILES}
                                               LIBRARY_OUTPUT_DIRECTORY ${DRIVER_FILES})
  endfunction()

  function(add_resource_library name)
    add_library(${name} MODULE)
    add_resources(${name} ${ARGN})
    target_link_options(${name} PRIVATE /NOENTRY)
    set_target_properties(${name} PROPERTIES LINKER_LANGUAGE CXX)
  endfunction()
  return()
endif()

find_program(LLVM_RC NAMES llvm-rc REQUIRED)
find_program(LLD_LINK NAMES lld-link REQUIRED)

function(add_resource_library name)
  cmake_parse_arguments(LIBRARY "" "INTO" "LANGUAGE;FOLDERS" ${ARGN})
  if(NOT LIBRARY_INTO)
    set(LIBRARY_INTO ${DRIVER_FILES})
  endif()
  write_resource_source(${name} "${LIBRARY_LANGUAGE}" "${LIBRARY_FOLDERS}" embedded)

  set(work ${CMAKE_CURRENT_BINARY_DIR}/${name})
  set(library ${LIBRARY_INTO}/${name}.dll)
  list(TRANSFORM RESOURCE_DEFINITIONS PREPEND -D OUTPUT_VARIABLE definitions)
  add_custom_command(
    OUTPUT ${work}.preprocessed.rc
    COMMAND ${CMAKE_C_COMPILER} -E -P -x c -DRC_INVOKED ${definitions}
            -I ${PROJECT_SOURCE_DIR}/platform/include -I ${PROJECT_SOURCE_DIR}/src
            -MD -MF ${work}.d -MT ${work}.preprocessed.rc ${work}.rc -o ${work}.preprocessed.rc
    DEPENDS ${work}.rc
    DEPFILE ${work}.d
    COMMENT "Reading the resources of ${name}.dll"
    VERBATIM)
  # Both tools would take an input file with an absolute path for an option: /check/out/enUS.rc for /c.
  add_custom_command(
    OUTPUT ${library}
    COMMAND ${LLVM_RC} /no-preprocess /C 65001 /I ${PROJECT_SOURCE_DIR}/resources /I ${CMAKE_CURRENT_SOURCE_DIR}
            /FO ${name}.res ${name}.preprocessed.rc
    COMMAND ${LLD_LINK} /dll /noentry /machine:x64 /timestamp:0 /implib:${name}.lib /out:${library} ${name}.res
    WORKING_DIRECTORY ${CMAKE_CURRENT_BINARY_DIR}
    DEPENDS ${work}.preprocessed.rc ${embedded}
    COMMENT "Building ${name}.dll"
    VERBATIM)
  add_custom_target(${name} ALL DEPENDS ${library})
endfunction()
