#pragma once

#include <string>

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Game {

// Opens one of the game's pages in the browser. Where each lies is told by "configuration/Pages.json".
class WebPage : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&WebPage::page>(); }
    static auto Operations() { return Engine::Members<&WebPage::Open>(); }

    void Open() { OpenPage(page); }
    static void OpenPage(const std::string& page);

private:
    std::string page;
};

}  // namespace Game
