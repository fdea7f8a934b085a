#pragma once

#include <optional>
#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/core/Service.h"
#include "engine/data/Json.h"
#include "engine/data/Members.h"
#include "engine/text/TextLayout.h"

namespace Engine {

// The looks of texts that the game's screens share, by name: "dialog title", "button", "body". They stand in
// "styles.json"; one that is "like" another says only what is different.
class TextStyles : public Service<TextStyles> {
public:
    // None when nobody knows the name.
    const TextStyle* Find(const std::string& name);

    // The language of the screens, as its tag ("de", "pt-BR"), and whether it is read from right to left:
    // then texts that would begin at the left edge of their boxes begin at the right one.
    std::string language = "en";
    bool isRightToLeft = false;

private:
    void Load();

    std::optional<OrderedMap<std::string, TextStyle>> styles;
};

// The style of one text. In data a shared style's name, or what is particular to it: {"like": "body", "size":
// 44}.
struct LabelStyle : TextStyle {};
void ReadFrom(const Json& json, LabelStyle& style);

}  // namespace Engine
