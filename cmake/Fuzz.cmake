# A program that gives tests/fuzz/NAME.cpp broken input for a moment, beginning with the files in
# tests/fuzz/seeds/NAME. In the "fuzz" preset it learns from what it reaches, and can look for faults as long as
# one likes: scripts/fuzz.sh NAME 600
option(LOOPRIDE_FUZZ "Build the fuzz targets with libFuzzer; needs clang 16" OFF)
if(LOOPRIDE_FUZZ)
    add_compile_options(-fsanitize=fuzzer-no-link)
endif()
add_custom_target(fuzz)

#   add_fuzz_target(NAME USES room...)
function(add_fuzz_target name)
    cmake_parse_arguments(FUZZ "" "" "USES" ${ARGN})
    set(seeds ${CMAKE_CURRENT_SOURCE_DIR}/fuzz/seeds/${name})
    add_executable(fuzz-${name} fuzz/${name}.cpp)
    target_link_libraries(fuzz-${name} PRIVATE ${FUZZ_USES})
    add_dependencies(fuzz fuzz-${name})
    if(LOOPRIDE_FUZZ)
        target_link_options(fuzz-${name} PRIVATE -fsanitize=fuzzer)
        # What it finds new stays in the build folder.
        set(found ${CMAKE_CURRENT_BINARY_DIR}/found-${name})
        file(MAKE_DIRECTORY ${found})
        add_test(NAME fuzz-${name} COMMAND fuzz-${name} -max_total_time=10 -max_len=65536 ${found} ${seeds})
    else()
        target_sources(fuzz-${name} PRIVATE fuzz/driver/Driver.cpp)
        add_test(NAME fuzz-${name} COMMAND fuzz-${name} ${seeds} 20000)
    endif()
    set_tests_properties(fuzz-${name} PROPERTIES TIMEOUT 120)
endfunction()
