#pragma once

#include <optional>
#include <string>
#include <vector>

#include "localization/LanguageData.h"
#include "localization/LanguageInfo.h"

// Where texts lie: "localization/pt-BR.json" came with the game, "RemoteLocalization/pt-BR.json" is among the
// player's files and newer.
namespace Vuderaz::Localization {

// The languages that the game came with, in the order in which to offer them.
std::vector<LanguageInfo> ReadLanguages();

// None when there is no such language. What is wrong with a file is logged, and the others count.
std::optional<LanguageData> ReadLanguage(const std::string& languageId);

// Keeps newer texts for this run and those to come. Those that don't fit the game's are refused, and what was
// there stays.
Engine::Result<> KeepNewerLanguage(const std::string& languageId, const std::string& json);
bool HasNewerLanguage(const std::string& languageId);

}  // namespace Vuderaz::Localization
