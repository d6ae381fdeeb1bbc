# One library a folder. Code includes another folder's headers as "folder/Header.h"; each library offers
# that path through a folder of its own that holds nothing else, so an include of a folder that is not
# named under USES does not compile.

add_library(drevanox_options INTERFACE)
# Every machine of a session must compute the same bits: no fused or reordered floating point anywhere.
target_compile_options(drevanox_options INTERFACE
  -Wall -Wextra -Wshadow -Wnon-virtual-dtor -Woverloaded-virtual -Werror
  # GCC 12 warns of overlaps in "text" + string that cannot happen.
  $<$<CXX_COMPILER_ID:GNU>:-Wno-restrict>
  -ffp-contract=off -fno-fast-math -msse2 -mfpmath=sse)
if(DREVANOX_SANITIZE)
  target_compile_options(drevanox_options INTERFACE
    -O1 $<IF:$<BOOL:${DREVANOX_ONCE}>,-g0,-g1> -fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
  # Some systems scatter programs so widely that one in four would lie where GCC 12's sanitizer keeps its heap.
  target_link_options(drevanox_options INTERFACE -fsanitize=address,undefined -no-pie)
endif()

function(drevanox_library name)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  set(folder ${CMAKE_SOURCE_DIR}/src/${name})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/Main\\.cpp$")

  set(door ${CMAKE_BINARY_DIR}/include/${name})
  file(MAKE_DIRECTORY ${door})
  file(CREATE_LINK ${folder} ${door}/${name} SYMBOLIC)

  if(sources)
    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${door})
    target_link_libraries(${name} PUBLIC drevanox_options ${ARG_USES})
  else()
    add_library(${name} INTERFACE)
    target_include_directories(${name} INTERFACE ${door})
    target_link_libraries(${name} INTERFACE drevanox_options ${ARG_USES})
  endif()
endfunction()

function(drevanox_program name)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  add_executable(${name} ${ARG_UNPARSED_ARGUMENTS})
  target_link_libraries(${name} PRIVATE drevanox_options ${ARG_USES})
endfunction()
