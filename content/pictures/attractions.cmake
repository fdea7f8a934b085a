# The attractions of a section are a bundle of their own: pages of pictures with their list, and how the parts of
# each attraction move. They are cut once for all builds.
set(cut ${PROJECT_SOURCE_DIR}/build/attractions)
set(cutter ${pictures}/cut_attractions.py)
set(sections_ready)

function(add_attractions section)
    set(bundle ${built}/attractions/${section})
    add_custom_command(
        OUTPUT ${bundle}/attractions.json
        COMMAND python3 ${cutter} ${cut}/${section} ${ARGN}
        COMMAND pack-pictures ${cut}/${section}/pictures.json ${bundle} ${section}=${cut}/${section}
        COMMAND ${CMAKE_COMMAND} -E copy ${cut}/${section}/attractions.json ${bundle}
        DEPENDS pack-pictures ${cutter} ${pictures}/svg.py ${ARGN}
        COMMENT "Drawing the attractions of ${section}" VERBATIM)
    set(sections_ready ${sections_ready} ${bundle}/attractions.json PARENT_SCOPE)
endfunction()

file(GLOB centres CONFIGURE_DEPENDS ${pictures}/attractions/*-3.svg)
foreach(centre ${centres})
    string(REGEX REPLACE "^.*/|-3[.]svg$" "" section ${centre})
    file(GLOB drawings CONFIGURE_DEPENDS ${pictures}/attractions/${section}-?.svg)
    add_attractions(${section} ${drawings})
endforeach()

# The best of all parks stand where nothing is left to build.
set(finest DinosaurIsland-1 RocketLaunch-3 Castle-3 AliceInWonderland-3 FirstPark-4)
list(TRANSFORM finest PREPEND ${pictures}/attractions/)
list(TRANSFORM finest APPEND .svg)
add_attractions(StarPlaza ${finest})

add_custom_target(attractions DEPENDS ${sections_ready})
