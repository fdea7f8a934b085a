# The map shows every section at once, so it has a bundle of small pictures of its own.
set(map_drawn ${PROJECT_SOURCE_DIR}/build/attractions/Map)
set(map_looks ${CMAKE_CURRENT_SOURCE_DIR}/tables/SectionLooks.json)
file(GLOB map_drawings CONFIGURE_DEPENDS ${pictures}/attractions/*-3.svg ${pictures}/backgrounds/park-ground*.svg)
add_custom_command(
    OUTPUT ${built}/attractions/Map/sprites.json
    COMMAND python3 ${pictures}/draw_map.py ${map_drawn} 1.1 ${map_looks}
    COMMAND pack-pictures ${map_drawn}/pictures.json ${built}/attractions/Map Map=${map_drawn}
    DEPENDS pack-pictures ${pictures}/draw_map.py ${pictures}/svg.py ${map_looks} ${map_drawings}
    COMMENT "Drawing the park map" VERBATIM)
add_custom_target(park-map DEPENDS ${built}/attractions/Map/sprites.json)
