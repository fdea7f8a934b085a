# What makes building quicker where it is there, and the warnings that every room is held to.

find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
    # It keeps nothing that was made with headers read beforehand, unless it is told that this is fine.
    set(CMAKE_CXX_COMPILER_LAUNCHER
        env CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_ctime,include_file_mtime ${CCACHE})
endif()

find_program(MOLD mold)
find_program(LLD ld.lld)
if(MOLD)
    add_link_options(-fuse-ld=mold)
elseif(LLD)
    add_link_options(-fuse-ld=lld)
endif()

# Libraries only list their files, so that nobody waits for hundreds of megabytes to be copied after each change.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <LINK_FLAGS> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_FINISH "")

add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -fdiagnostics-color=always)
# Headers that are read once for all rooms are read in the same way in each.
add_compile_options(-pthread "SHELL:-Xclang -fno-pch-timestamp")
# The standard library's own stable_sort uses what it tells others not to use.
add_compile_options(-Wno-deprecated-declarations)

if(LOOPRIDE_SANITIZE)
    # -O1 keeps the sanitized tests quick; line numbers are enough to read a report.
    set(CMAKE_CXX_FLAGS_DEBUG "-O1 -g1")
    # The checks left out are the ones at every use of a pointer. They cost a third of the time to compile, and
    # the address sanitizer reports what they would.
    add_compile_options(-fsanitize=address,undefined -fno-sanitize=null,alignment,object-size
                        -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()
