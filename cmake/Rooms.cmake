# Reading headers is most of what it takes to compile one of our files, so those that lie in one folder are compiled
# together, at most so many at a time. A name in an unnamed namespace is then known in its whole folder.
function(compile_by_folder target most)
    get_target_property(sources ${target} SOURCES)
    list(FILTER sources INCLUDE REGEX "[.]cpp$")
    # Editors and checkers learn from compile_commands.json how each file is compiled by itself, and
    # `ninja ROOM-alone` shows whether all can be.
    add_library(${target}-alone OBJECT EXCLUDE_FROM_ALL ${sources})
    foreach(property INCLUDE_DIRECTORIES COMPILE_DEFINITIONS COMPILE_OPTIONS)
        set_target_properties(${target}-alone PROPERTIES ${property} "$<TARGET_PROPERTY:${target},${property}>")
    endforeach()
    target_link_libraries(${target}-alone PRIVATE "$<TARGET_PROPERTY:${target},LINK_LIBRARIES>")
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP EXPORT_COMPILE_COMMANDS OFF)

    # Each of these files answers for one feature or service, and they all use the same names for it.
    list(FILTER sources EXCLUDE REGEX "/backend/(routes|services)/")
    foreach(source ${sources})
        cmake_path(GET source PARENT_PATH folder)
        list(LENGTH "${folder}" place)
        list(APPEND "${folder}" ${source})
        math(EXPR part "${place} / ${most} + 1")
        cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${PROJECT_SOURCE_DIR})
        string(REPLACE / - name ${folder}-${part})
        set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${name})
    endforeach()
endfunction()

# What most files read is read once for all of them.
function(read_headers_once target)
    if(target STREQUAL engine)
        target_precompile_headers(engine PRIVATE
            <algorithm> <array> <charconv> <chrono> <cmath> <coroutine> <cstdint> <deque> <filesystem> <functional>
            <map> <memory> <mutex> <optional> <random> <set> <span> <stdexcept> <string> <string_view> <tuple>
            <unordered_map> <utility> <variant> <vector> <nlohmann/json.hpp>
            <engine/scene/SceneObject.h> <engine/scene/World.h> <engine/async/Waits.h> <engine/async/Task.h>
            <engine/core/DateTime.h> <engine/core/Journal.h> <engine/draw/Sprites.h> <engine/draw/DrawList.h>
            <engine/core/Curve.h>)
    else()
        target_precompile_headers(${target} REUSE_FROM engine)
    endif()
endfunction()

# A room is a top-level folder with one static library of its name. It may use the rooms it lists and
# nothing else; tests/rooms.py checks the includes.
#
#   add_room(NAME [USES room...] [LIBRARIES library...])
function(add_room name)
    cmake_parse_arguments(ROOM "" "" "USES;LIBRARIES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    add_library(${name} STATIC ${sources})
    set_target_properties(${name} PROPERTIES LINKER_LANGUAGE CXX)
    compile_by_folder(${name} 8)
    read_headers_once(${name})
    target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC ${ROOM_USES} ${ROOM_LIBRARIES})
endfunction()

# The tests of one room: every .cpp below tests/NAME in one program, found test by test. They run with the
# sanitizers on. Those that are OPTIMISED run in the build that players get instead: they draw, and drivers would
# drown the sanitizers' own findings, or they play for long. In the other build a program is made only when asked
# for by name.
function(add_room_tests name)
    cmake_parse_arguments(ROOM "OPTIMISED" "" "USES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${name}/*.cpp)
    if(NOT sources)
        return()
    endif()
    add_executable(${name}-tests ${sources})
    target_link_libraries(${name}-tests PRIVATE ${ROOM_USES} GTest::gtest GTest::gmock GTest::gtest_main)
    compile_by_folder(${name}-tests 4)
    read_headers_once(${name}-tests)
    # What the build makes of fonts and texts is there when a test wants it.
    add_dependencies(${name}-tests fonts texts)
    # Tests run in the project's folder and find everything from there.
    cmake_path(RELATIVE_PATH PROJECT_BINARY_DIR BASE_DIRECTORY ${PROJECT_SOURCE_DIR} OUTPUT_VARIABLE built)
    target_compile_definitions(${name}-tests PRIVATE
        LOOPRIDE_SOURCE="."
        LOOPRIDE_BUILT_CONTENT="${built}/content")
    if(LOOPRIDE_SANITIZE AND NOT ROOM_OPTIMISED OR ROOM_OPTIMISED AND NOT LOOPRIDE_SANITIZE)
        gtest_discover_tests(${name}-tests WORKING_DIRECTORY ${PROJECT_SOURCE_DIR} DISCOVERY_TIMEOUT 60)
    else()
        set_target_properties(${name}-tests PROPERTIES EXCLUDE_FROM_ALL ON)
    endif()
endfunction()

function(add_room_benchmarks name)
    cmake_parse_arguments(ROOM "" "" "USES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${name}/*.cpp)
    if(NOT sources)
        return()
    endif()
    add_executable(${name}-bench ${sources})
    target_link_libraries(${name}-bench PRIVATE ${ROOM_USES} benchmark::benchmark benchmark::benchmark_main)
    add_dependencies(${name}-bench fonts)
    target_compile_definitions(${name}-bench PRIVATE
        LOOPRIDE_SOURCE="${PROJECT_SOURCE_DIR}"
        LOOPRIDE_BUILT_CONTENT="${PROJECT_BINARY_DIR}/content")
endfunction()
