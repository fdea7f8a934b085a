#include "game/ui/WebPage.h"

#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/frame/Outside.h"
#include "engine/storage/Content.h"
#include "engine/storage/FileUtils.h"
#include "localization/Localization.h"

namespace Game {

using Vuderaz::Localization::Localization;

void WebPage::OpenPage(const std::string& page) {
    const Engine::Content& content = Engine::Content::Current();
    const auto addresses = Engine::FileUtils::LoadJsonFile<Engine::Json>("configuration/Pages").value();
    const std::string address = Engine::Format(addresses.at(page).get<std::string>(),
                                               Localization::Instance().GetSelectedLanguageId());
    // Some ship with the game.
    const auto file = content.Find(address, {""});
    Engine::Outside::Current().OpenPage(file ? "file://" + std::filesystem::absolute(*file).string()
                                             : address);
}

}  // namespace Game
