# The fonts that fonts.json lists: the game's own as they are, and of others the scripts that it lacks.
find_program(HB_SUBSET hb-subset REQUIRED)
find_file(DROID_FALLBACK DroidSansFallback.ttf PATHS /usr/share/fonts-droid-fallback/truetype REQUIRED
          NO_DEFAULT_PATH)
set(google_fonts ${packages}/@expo-google-fonts)
set(fonts_ready)

# add_font(NAME SOURCE LICENSE [range of letters...])
function(add_font name source license)
    set(font ${built}/fonts/${name}.ttf)
    if(ARGN)
        list(JOIN ARGN , letters)
        set(take ${HB_SUBSET} --unicodes=${letters} --output-file=${font} ${source})
    else()
        set(take ${CMAKE_COMMAND} -E copy ${source} ${font})
    endif()
    add_custom_command(
        OUTPUT ${font}
        COMMAND ${CMAKE_COMMAND} -E make_directory ${built}/fonts
        COMMAND ${take}
        COMMAND ${CMAKE_COMMAND} -E copy ${license} ${built}/fonts/${name}-LICENSE
        DEPENDS ${packages_ready} ${CMAKE_CURRENT_LIST_FILE}
        COMMENT "Font ${name}" VERBATIM)
    set(fonts_ready ${fonts_ready} ${font} PARENT_SCOPE)
endfunction()

set(family ${google_fonts}/baloo-bhaijaan-2)
foreach(weight 500Medium 600SemiBold 700Bold 800ExtraBold)
    string(SUBSTRING ${weight} 0 3 number)
    set(name BalooBhaijaan2-${number})
    add_font(${name} ${family}/${weight}/BalooBhaijaan2_${weight}.ttf ${family}/LICENSE_FONT)
    # The letters of all texts, so that nobody waits for them where they first appear.
    set(letters ${built}/fonts/${name}.letters)
    add_custom_command(
        OUTPUT ${letters}
        COMMAND draw-letters ${built}/fonts/${name}.ttf ${built}/localization
        DEPENDS draw-letters ${built}/fonts/${name}.ttf ${built}/localization/en.json
        COMMENT "Drawing the letters of ${name}" VERBATIM)
    list(APPEND fonts_ready ${letters})
endforeach()

set(family ${google_fonts}/m-plus-rounded-1c)
add_font(Rounded ${family}/800ExtraBold/MPLUSRounded1c_800ExtraBold.ttf ${family}/LICENSE_FONT
         370-3FF 400-52F 590-5FF FB1D-FB4F 2190-21FF 25A0-27BF)
set(family ${google_fonts}/baloo-2)
add_font(Devanagari ${family}/700Bold/Baloo2_700Bold.ttf ${family}/LICENSE_FONT
         900-97F 200C-200D 25CC A8E0-A8FF)
set(family ${google_fonts}/mitr)
add_font(Thai ${family}/600SemiBold/Mitr_600SemiBold.ttf ${family}/LICENSE_FONT E00-E7F)
set(family ${google_fonts}/noto-emoji)
add_font(Emoji ${family}/700Bold/NotoEmoji_700Bold.ttf ${family}/LICENSE_FONT)
add_font(EastAsian ${DROID_FALLBACK} /usr/share/doc/fonts-droid-fallback/copyright)

add_custom_target(fonts DEPENDS ${fonts_ready})
