#include "backend/live/Pages.h"

#include <map>
#include <nlohmann/json.hpp>

#include "engine/core/Crypto.h"
#include "engine/core/DateText.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Files.h"

namespace Backend::Live {
namespace {

using Engine::DataReader;
using Engine::Json;

std::filesystem::path FolderOf(const Settings& settings, const std::string& page) {
    return settings.pages / page;
}

std::string SumOf(const Files& files) {
    std::string all;
    for (const auto& [name, content] : files) all += name + Engine::Sha256(content);
    return Engine::ToHex(Engine::Sha256(all)).substr(0, 8);
}

struct Page {
    Files files;
    std::string sum;
};

// They don't change while the servers run.
const Page& PageOf(const Settings& settings, const std::string& page) {
    static std::map<std::filesystem::path, Page> all;
    const std::filesystem::path folder = FolderOf(settings, page);
    const auto known = all.find(folder);
    if (known != all.end()) return known->second;
    Files files;
    std::error_code ignored;
    for (const auto& file : std::filesystem::directory_iterator(folder, ignored)) {
        const std::string name = file.path().filename();
        if (name == "texts.json" || name == "attributes.json") continue;
        if (auto content = Engine::ReadWholeFile(file.path())) files[name] = std::move(*content);
    }
    // Anybody may ask for pages that never were.
    static const Page none;
    if (files.empty()) return none;
    std::string sum = SumOf(files);
    return all[folder] = {std::move(files), std::move(sum)};
}

// Countdowns end with the offer.
std::string WithEnd(std::string page, Engine::DateTime end) {
    constexpr std::string_view attribute = "enddatetime=\"";
    const std::string date = Engine::FormatDate(end, "yyyy-MM-ddTHH:mm:ssK");
    for (std::size_t at = 0; (at = page.find(attribute, at)) != page.npos; at += date.size()) {
        at += attribute.size();
        page.replace(at, page.find('"', at) - at, date);
    }
    return page;
}

}  // namespace

std::optional<Files> FilesFor(const Call& call) {
    const std::string& page = call.path[1];
    const std::string& version = call.path[2];
    if (!Engine::PathWithin(page) || page.find('/') != page.npos) return {};
    const Page& known = PageOf(call.settings, page);
    const std::size_t dash = version.find('-');
    if (known.files.empty() || version.substr(0, dash) != known.sum || dash == version.npos) return {};
    Files files = known.files;
    const Engine::DateTime end =
        Engine::DateTime::FromUnix(std::chrono::seconds(std::atoll(version.c_str() + dash + 1)));
    for (auto& [name, content] : files) {
        if (name.ends_with(".html")) content = WithEnd(std::move(content), end);
    }
    return files;
}

Json TextsOfPage(const Settings& settings, const std::string& page, const std::string& language) {
    using Languages = Engine::OrderedMap<std::string, std::string>;
    const std::string file = Engine::ReadWholeFile(FolderOf(settings, page) / "texts.json").value_or("{}");
    Engine::OrderedMap<std::string, Languages> written;
    DataReader::Within("texts.json", [&] { DataReader().Read(Engine::ParseJson(file), written); });
    Json texts = Json::object();
    for (const auto& [name, languages] : written) {
        const std::string* text = languages.Find(language);
        if (!text) text = languages.Find("en");
        texts[name] = text ? *text : "";
    }
    return texts;
}

std::string VersionOfPage(const Settings& settings, const std::string& page, Engine::DateTime end) {
    return PageOf(settings, page).sum + "-" + std::to_string(end.UnixSeconds());
}

}  // namespace Backend::Live
