# How this tree is built: one static library a folder under src/, one test program a folder under tests/.
# Sources, .proto files and tests are found by their place, so that adding one needs no change here.

find_package(PkgConfig REQUIRED)
find_package(Protobuf REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(ZLIB REQUIRED)
find_package(CURL REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(SDL REQUIRED IMPORTED_TARGET sdl2 SDL2_mixer SDL2_image)
pkg_check_modules(TEXT REQUIRED IMPORTED_TARGET freetype2 fribidi icu-uc icu-i18n)
pkg_check_modules(LUA REQUIRED IMPORTED_TARGET lua5.4)
pkg_check_modules(RE2 REQUIRED IMPORTED_TARGET re2)
# The precompiled header asks for the same definitions everywhere.
foreach(library SDL TEXT LUA RE2)
  set_target_properties(PkgConfig::${library} PROPERTIES INTERFACE_COMPILE_OPTIONS "" INTERFACE_COMPILE_DEFINITIONS "")
endforeach()
add_compile_definitions(_REENTRANT)
set(KORV_ENGINE_LIBRARIES PkgConfig::SDL PkgConfig::TEXT CURL::libcurl ZLIB::ZLIB Threads::Threads)
set(LUA_LIBRARY PkgConfig::LUA)
set(RE2_LIBRARY PkgConfig::RE2)

add_compile_options(-Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers -fpch-preprocess
                    -fno-fast-math)
set(CMAKE_CXX_FLAGS_DEBUG "-g1")  # lines and functions are enough to find a fault, and compile faster
if(KORV_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize=vptr,null,alignment,object-size -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()

# Whole libraries are linked: components, messages and features make themselves known from files that nobody calls.
add_link_options(-Wl,--whole-archive)
set(CMAKE_CXX_STANDARD_LIBRARIES "-Wl,--no-whole-archive")

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()
find_program(CCACHE ccache)
if(CCACHE)
  # Checkouts share what they compiled: paths are relative, and the folder's own name does not count.
  set(launcher ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1 CCACHE_MAXSIZE=20G
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
  set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
endif()

include_directories(${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/gen)
include_directories(SYSTEM ${Protobuf_INCLUDE_DIRS})

# One precompiled header for everybody.
file(WRITE ${CMAKE_BINARY_DIR}/pch.cpp.in "")
configure_file(${CMAKE_BINARY_DIR}/pch.cpp.in ${CMAKE_BINARY_DIR}/pch.cpp COPYONLY)
add_library(korv_pch STATIC ${CMAKE_BINARY_DIR}/pch.cpp)
target_link_libraries(korv_pch PUBLIC Threads::Threads)
target_precompile_headers(korv_pch PRIVATE
  <algorithm> <any> <array> <atomic> <chrono> <cmath> <coroutine> <cstdint> <cstring> <deque> <functional> <map> <memory>
  <mutex> <numeric> <optional> <set> <span> <string> <string_view> <tuple> <type_traits> <unordered_map> <unordered_set>
  <utility> <variant> <vector> <google/protobuf/message.h> <google/protobuf/repeated_field.h>)

# ccache tells precompiled headers apart by this text, since the files themselves differ from checkout to checkout.
file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/korv_pch.dir/cmake_pch.hxx.gch.sum
     "1 ${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${KORV_SANITIZE} ${Protobuf_VERSION}")

function(korv_common target)
  target_precompile_headers(${target} REUSE_FROM korv_pch)
  target_link_libraries(${target} PUBLIC Threads::Threads)
endfunction()

# Compiles the .proto files of a folder; generated headers are included as "folder/Name.pb.h".
function(korv_protos target folder)
  file(GLOB_RECURSE protos CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR}/src/${folder}/*.proto)
  set(generated)
  foreach(proto ${protos})
    string(REGEX REPLACE "\\.proto$" "" base ${proto})
    set(out ${CMAKE_BINARY_DIR}/gen/${base}.pb)
    get_filename_component(dir ${out} DIRECTORY)
    file(MAKE_DIRECTORY ${dir})
    add_custom_command(OUTPUT ${out}.cc ${out}.h
      COMMAND protobuf::protoc --proto_path=${CMAKE_SOURCE_DIR}/src --cpp_out=${CMAKE_BINARY_DIR}/gen ${CMAKE_SOURCE_DIR}/src/${proto}
      DEPENDS ${CMAKE_SOURCE_DIR}/src/${proto} COMMENT "protoc ${proto}" VERBATIM)
    list(APPEND generated ${out}.cc)
  endforeach()
  set(${target}_generated ${generated} PARENT_SCOPE)
endfunction()

# korv_module(NAME USES modules... LIBRARIES targets...): the library of src/NAME.
function(korv_module name)
  cmake_parse_arguments(A "" "" "USES;LIBRARIES" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp)
  korv_protos(${name} ${name})
  set(uses)
  set(uses_pb protobuf::libprotobuf)
  foreach(used ${A_USES})
    list(APPEND uses korv_${used})
    list(APPEND uses_pb korv_${used}_pb)
  endforeach()
  # Messages rest on messages alone: the local services speak all of them without the client.
  if(${name}_generated)
    add_library(korv_${name}_pb STATIC ${${name}_generated})
    korv_common(korv_${name}_pb)
    target_compile_options(korv_${name}_pb PRIVATE -w)
    target_link_libraries(korv_${name}_pb PUBLIC ${uses_pb})
  else()
    add_library(korv_${name}_pb INTERFACE)
    target_link_libraries(korv_${name}_pb INTERFACE ${uses_pb})
  endif()
  list(APPEND uses korv_${name}_pb)
  if(sources)
    set_property(GLOBAL APPEND PROPERTY KORV_LIBRARIES $<TARGET_FILE:korv_${name}>)
    add_library(korv_${name} STATIC ${sources})
    korv_common(korv_${name})
    target_link_libraries(korv_${name} PUBLIC ${uses} ${A_LIBRARIES})
  else()
    add_library(korv_${name} INTERFACE)
    target_link_libraries(korv_${name} INTERFACE ${uses} ${A_LIBRARIES})
  endif()
endfunction()

# All features in one name, for the programs that hold the whole game; NAME_pb holds just their messages.
function(korv_features name)
  list(TRANSFORM ARGN PREPEND korv_)
  add_library(korv_${name} INTERFACE)
  target_link_libraries(korv_${name} INTERFACE ${ARGN})
  list(TRANSFORM ARGN APPEND _pb)
  add_library(korv_${name}_pb INTERFACE)
  target_link_libraries(korv_${name}_pb INTERFACE ${ARGN})
endfunction()

# korv_tests(FOLDER targets...): one program of all tests in tests/FOLDER.
function(korv_tests folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*.cpp)
  if(sources)
    add_executable(test_${folder} ${sources})
    korv_common(test_${folder})
    target_link_libraries(test_${folder} PRIVATE ${ARGN} GTest::gtest GTest::gmock GTest::gtest_main)
    gtest_discover_tests(test_${folder} TEST_PREFIX ${folder}. DISCOVERY_MODE PRE_TEST WORKING_DIRECTORY ${CMAKE_BINARY_DIR}
                         PROPERTIES TIMEOUT 300)
  endif()
endfunction()
