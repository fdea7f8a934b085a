#pragma once

#include <map>
#include <optional>
#include <string>

#include "backend/Service.h"

// The pages of offers, as the game's content has them.
namespace Backend::Live {

// What a page says, in a language or else in English. Throws Engine::DataError, which names the file.
Engine::Json TextsOfPage(const Settings& settings, const std::string& page, const std::string& language);
// Under which its files are fetched: another one for whatever changes in them, and for each end of the offer,
// which is written on the page.
std::string VersionOfPage(const Settings& settings, const std::string& page, Engine::DateTime end);

// Their content by their names.
using Files = std::map<std::string, std::string>;
// Asked for as "/pages/weekend-bundle/4f0c19d2-1798977600/...". None for a page that isn't there, or not any
// more.
std::optional<Files> FilesFor(const Call& call);

}  // namespace Backend::Live
