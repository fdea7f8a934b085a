# Offers as they come over the network, each in a folder of its own: a page, its pictures, and the list of both.
# What all pages share lies above them, and goes into each: the style in place of its @import, and the shade.
set(offers ${CMAKE_CURRENT_SOURCE_DIR}/offers)
file(GLOB_RECURSE offer_files CONFIGURE_DEPENDS ${offers}/*/*.html ${offers}/*/*.json ${offers}/*/*.svg)
set(offers_ready)
foreach(file ${offer_files})
    cmake_path(RELATIVE_PATH file BASE_DIRECTORY ${CMAKE_CURRENT_SOURCE_DIR} OUTPUT_VARIABLE name)
    cmake_path(GET name PARENT_PATH folder)
    file(MAKE_DIRECTORY ${built}/${folder})
    set(shared)
    if(name MATCHES "\\.svg$")
        cmake_path(REPLACE_EXTENSION name png)
        set(make ${RSVG_CONVERT} --output ${built}/${name} ${file})
    elseif(name MATCHES "\\.html$")
        set(shared ${offers}/offer.css)
        set(make sed -e "/@import/r ${shared}" -e "/@import/d" ${file} > ${built}/${name})
        add_custom_command(OUTPUT ${built}/${folder}/dim.png
                           COMMAND ${RSVG_CONVERT} --output ${built}/${folder}/dim.png ${offers}/dim.svg
                           DEPENDS ${offers}/dim.svg COMMENT "Offer ${folder}/dim.png" VERBATIM)
        list(APPEND offers_ready ${built}/${folder}/dim.png)
    else()
        set(make ${CMAKE_COMMAND} -E copy ${file} ${built}/${name})
    endif()
    add_custom_command(OUTPUT ${built}/${name} COMMAND ${make} DEPENDS ${file} ${shared}
                       COMMENT "Offer ${name}" VERBATIM)
    list(APPEND offers_ready ${built}/${name})
endforeach()
add_custom_target(offers DEPENDS ${offers_ready})
