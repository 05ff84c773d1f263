# How this tree is built: one static library a folder under src/, one test program a folder under tests/.
# Sources, .proto files and tests are found by their place, so that adding one needs no change here.

find_package(PkgConfig REQUIRED)
set(Protobuf_PROTOC_EXECUTABLE /usr/bin/protoc)  # of the same version as the library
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
add_compile_definitions(_REENTRANT ASIO_HAS_CO_AWAIT ASIO_HAS_STD_COROUTINE)
set(KORV_ENGINE_LIBRARIES PkgConfig::SDL PkgConfig::TEXT CURL::libcurl ZLIB::ZLIB Threads::Threads)
set(LUA_LIBRARY PkgConfig::LUA)
set(RE2_LIBRARY PkgConfig::RE2)

# A server's absurd number may show as nonsense, but nothing made of it is undefined: a sum wraps, and a float that is too
# large for an integer becomes the largest one.
add_compile_options(-fwrapv -fno-strict-float-cast-overflow)
add_compile_options(-Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers -Wno-overloaded-virtual
                    -Wno-missing-designated-field-initializers -Wno-unused-lambda-capture -ffp-contract=off
                    -Wno-deprecated-declarations)  # the standard library's own stable_sort uses one
# A failed test names its file from the root on, also when another checkout has compiled it. Newer caches make paths relative.
add_compile_options(-fmacro-prefix-map=${CMAKE_SOURCE_DIR}/= -fmacro-prefix-map=../../=)
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")
set(CMAKE_CXX_FLAGS_DEBUG "-gline-tables-only")  # enough to find a fault, and compiles faster
set(CMAKE_CXX_SCAN_FOR_MODULES OFF)
if(KORV_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize=vptr,null,alignment,object-size,function,enum,pointer-overflow
                      -fno-sanitize=float-cast-overflow  # defined above
                      -fno-sanitize-recover=undefined -fno-omit-frame-pointer -fsanitize-address-use-after-return=never)
  add_link_options(-fsanitize=address,undefined)
  add_compile_definitions(_GLIBCXX_ASSERTIONS)  # an index past the end, which the sanitizers miss within a capacity
endif()

# Libraries only name their objects.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qT <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_FINISH "")

# Whole libraries are linked: components, messages and features make themselves known from files that nobody calls. A linker
# refuses one that comes twice, so a program names only the topmost that it uses.
add_link_options(-Wl,--whole-archive)
set(CMAKE_CXX_STANDARD_LIBRARIES "-Wl,--no-whole-archive")

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()
find_program(CCACHE ccache)
if(CCACHE)
  # Checkouts share what they compiled: paths are relative, and the folder's own name does not count.
  set(launcher env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1 CCACHE_MAXSIZE=20G
      CCACHE_DEPEND=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime)
  execute_process(COMMAND sh -c "cache=$('${CCACHE}' --get-config cache_dir) && mkdir -p \"$cache\" && test -w \"$cache\""
                  RESULT_VARIABLE failed ERROR_QUIET)
  if(failed)  # a home folder that nobody may write to
    list(APPEND launcher CCACHE_DIR=${CMAKE_BINARY_DIR}/ccache)
  endif()
  list(APPEND launcher ${CCACHE})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
endif()

include_directories(${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/gen ${CMAKE_SOURCE_DIR})
include_directories(SYSTEM ${Protobuf_INCLUDE_DIRS})

set(KORV_COMMON_HEADERS
  algorithm any array atomic chrono cmath coroutine cstdint cstring deque functional map memory mutex numeric optional set
  span string string_view tuple type_traits unordered_map unordered_set utility variant vector
  google/protobuf/message.h google/protobuf/repeated_field.h google/protobuf/generated_message_reflection.h
  google/protobuf/generated_message_bases.h google/protobuf/extension_set.h google/protobuf/wire_format.h)
# Without the tables' own headers: a new column would have the whole game compiled again.
set(KORV_GROUND_HEADERS
  config/TableDataMgr.h core/GlobalEventMgr.h core/Mediator.h core/Proxy.h protocol/CityRecords.pb.h
  protocol/MapRecords.pb.h state/ServerDataMgr.h state/UserDataMgr.h ui/LoopTool.h ui/UIMgr.h ui/UIUtil.h util/Debuger.h
  util/Format.h util/TimeDataMgr.h util/TimeMgr.h)

# Without the header's own path, which would keep checkouts from sharing what they have compiled.
set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)

# korv_precompile(NAME USES targets... HEADERS names...): these headers, and the common ones, are read once.
function(korv_precompile name)
  cmake_parse_arguments(A "" "" "USES;HEADERS" ${ARGN})
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/${name}.cpp CONTENT "")
  add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/${name}.cpp)
  target_link_libraries(${name} PUBLIC Threads::Threads ${A_USES})
  set(headers ${KORV_COMMON_HEADERS} ${A_HEADERS})
  list(TRANSFORM headers REPLACE ".+" "<\\0>")
  target_precompile_headers(${name} PRIVATE ${headers})
  set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/precompile)
endfunction()
korv_precompile(korv_pch)
set(KORV_PCH korv_pch)

function(korv_common target)
  target_precompile_headers(${target} REUSE_FROM ${KORV_PCH})
  target_link_libraries(${target} PUBLIC Threads::Threads)
endfunction()

# Itself, not what a manager of versions puts in its place: that takes a second to start.
execute_process(COMMAND python3 -c "import sys; print(sys.executable, end='')" OUTPUT_VARIABLE KORV_PYTHON
                COMMAND_ERROR_IS_FATAL ANY)

# korv_batches(LIST): replaces the sources in LIST by files that each include several. Should two of a batch come to use
# one private name, configuring again parts them.
function(korv_batches list)
  if(KORV_BATCHES)
    execute_process(COMMAND ${KORV_PYTHON} ${CMAKE_SOURCE_DIR}/tools/batches.py ${CMAKE_BINARY_DIR}/batches ${${list}}
                    OUTPUT_VARIABLE batches COMMAND_ERROR_IS_FATAL ANY)
    set(${list} ${batches} PARENT_SCOPE)
  endif()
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
    target_precompile_headers(korv_${name}_pb REUSE_FROM korv_pch)
    target_compile_options(korv_${name}_pb PRIVATE -w)
    target_link_libraries(korv_${name}_pb PUBLIC ${uses_pb})
  else()
    add_library(korv_${name}_pb INTERFACE)
    target_link_libraries(korv_${name}_pb INTERFACE ${uses_pb})
  endif()
  list(APPEND uses korv_${name}_pb)
  if(sources)
    set_property(GLOBAL APPEND PROPERTY KORV_LIBRARIES $<TARGET_FILE:korv_${name}>)
    korv_batches(sources)
    add_library(korv_${name} STATIC ${sources})
    korv_common(korv_${name})
    target_link_libraries(korv_${name} PUBLIC ${uses} ${A_LIBRARIES})
  else()
    add_library(korv_${name} INTERFACE)
    target_link_libraries(korv_${name} INTERFACE ${uses} ${A_LIBRARIES})
  endif()
endfunction()

# The same for a module in which all tests spend their time: it is optimised in every build.
function(korv_optimised_module name)
  korv_precompile(korv_pch_${name})
  set(KORV_PCH korv_pch_${name})
  korv_module(${name} ${ARGN})
  target_compile_options(korv_${name} PRIVATE $<$<CONFIG:Debug>:-O1>)
  target_compile_options(korv_pch_${name} PRIVATE $<$<CONFIG:Debug>:-O1>)
endfunction()

# korv_tests(NAME FOLDERS names... USES targets... NEEDS content... [PARTS number]): one program of all tests in these
# folders of tests/. ./test runs it as a whole, where what one test leaves behind shows in the next, and a large one in
# several parts at once; ./test -R runs a named test by itself.
function(korv_tests name)
  cmake_parse_arguments(A "" "PARTS" "FOLDERS;USES;NEEDS" ${ARGN})
  if(NOT A_FOLDERS)
    set(A_FOLDERS ${name})
  endif()
  list(TRANSFORM A_FOLDERS REPLACE ".+" "${CMAKE_CURRENT_SOURCE_DIR}/\\0/*.cpp")
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${A_FOLDERS})
  korv_batches(sources)
  add_executable(test_${name} ${sources})
  korv_common(test_${name})
  target_link_libraries(test_${name} PRIVATE ${A_USES} GTest::gmock GTest::gtest_main)
  if(A_NEEDS)
    add_dependencies(test_${name} ${A_NEEDS})
  endif()
  if(NOT A_PARTS)
    set(A_PARTS 1)
  endif()
  foreach(part RANGE 1 ${A_PARTS})
    math(EXPR index "${part} - 1")
    add_test(NAME ${name}_${part} COMMAND test_${name} WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
    set_tests_properties(${name}_${part} PROPERTIES TIMEOUT 3600 COST 900
                         ENVIRONMENT "GTEST_TOTAL_SHARDS=${A_PARTS};GTEST_SHARD_INDEX=${index}")
  endforeach()
  gtest_discover_tests(test_${name} TEST_PREFIX ${name}. DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
                       WORKING_DIRECTORY ${CMAKE_BINARY_DIR} PROPERTIES TIMEOUT 900 LABELS single)
endfunction()
