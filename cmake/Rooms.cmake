# Without the header's full path, which would keep worktrees from sharing the compiler cache.
set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -include-pch <PCH_FILE>)

# precompiled(<target> <headers...>): headers that others reuse, compiled once.
function(precompiled target)
    add_library(${target} OBJECT ${CMAKE_CURRENT_FUNCTION_LIST_DIR}/Headers.cpp)
    target_precompile_headers(${target} PRIVATE ${ARGN})
    # A precompiled header holds the path of its worktree, so it is not cached itself. The compiler cache reads the
    # .sum file in its place, which lets worktrees share everything else.
    set_target_properties(${target} PROPERTIES CXX_COMPILER_LAUNCHER "")
    file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.pch.sum CONTENT "${ARGN}")
endfunction()

# What nearly every file includes, read once: half of the time that a build from nothing takes.
precompiled(common-headers
    <algorithm> <any> <array> <atomic> <cmath> <coroutine> <cstdint> <deque> <functional> <list> <map> <memory>
    <mutex> <optional> <ranges> <set> <span> <stdexcept> <string> <string_view> <typeindex> <unordered_map>
    <unordered_set> <utility> <variant> <vector>)
if(WITH_TESTS)
    precompiled(test-headers
        <algorithm> <functional> <memory> <span> <string> <unordered_map> <variant> <vector>
        <gmock/gmock.h> <gtest/gtest.h>)
    target_link_libraries(test-headers PRIVATE GTest::gmock)
    # The tests' own code takes far longer to optimise than to run.
    target_compile_options(test-headers PRIVATE -O0)
endif()
function(as_test target)
    target_precompile_headers(${target} REUSE_FROM test-headers)
    target_compile_options(${target} PRIVATE -O0)
    # Each test file has its own short names and using-directives.
    set_target_properties(${target} PROPERTIES UNITY_BUILD OFF)
    target_compile_definitions(${target} PRIVATE
        SOURCE_FOLDER="${CMAKE_SOURCE_DIR}" BUILD_FOLDER="${CMAKE_BINARY_DIR}")
endfunction()

# room(<path below src> [libraries...]): one static library a room, its sources found by glob.
# It sees the rooms declared before it, and its tests are those of the same path below tests/.
function(room path)
    string(REPLACE "/" "-" name ${path})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${path}/*.cpp)
    if(NOT sources)
        return()
    endif()
    add_library(${name} STATIC ${sources})
    target_precompile_headers(${name} REUSE_FROM common-headers)
    get_property(above GLOBAL PROPERTY ROOMS)
    target_link_libraries(${name} PUBLIC ${above} PRIVATE ${ARGN})
    set_property(GLOBAL APPEND PROPERTY ROOMS ${name})
endfunction()

# room_test(<room> ...): the tests of one room as one program.
function(room_test path)
    string(REPLACE "/" "-" name ${path})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${path}/*.cpp)
    if(NOT sources OR NOT TARGET ${name})
        return()
    endif()
    add_executable(test-${name} ${sources})
    target_include_directories(test-${name} PRIVATE ${CMAKE_SOURCE_DIR})
    target_link_libraries(test-${name} PRIVATE ${name} GTest::gmock_main $<TARGET_NAME_IF_EXISTS:keep-libraries>)
    as_test(test-${name})
    add_dependencies(test-${name} codec-peer http-peer socket-peer standin-server)
    add_test(NAME ${path} COMMAND test-${name})
endfunction()

# Go works on Debian's packages alone; its tools never reach out for others, nor for a C compiler.
set(GO ${CMAKE_COMMAND} -E env CGO_ENABLED=0 GO111MODULE=off GOPATH=/usr/share/gocode GOFLAGS=-buildvcs=false go)

# go_program(<name> <folder>): a stand-in server or second implementation, built with Debian's Go packages.
function(go_program name folder)
    # The folders beside it hold the packages that it shares with the others.
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/../*.go ${folder}/*.json)
    set(program ${CMAKE_BINARY_DIR}/peers/${name})
    add_custom_command(
        OUTPUT ${program}
        COMMAND ${GO} build -o ${program} .
        DEPENDS ${sources}
        WORKING_DIRECTORY ${folder}
        VERBATIM)
    add_custom_target(${name} ALL DEPENDS ${program})
endfunction()
