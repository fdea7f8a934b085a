/*
 * Serves the files of a page: List names each with its size and hash, so that a download can be
 * compared, and Fetch sends one whole or from a given byte on. Both get the files from FilesFor.
 */
#include <nlohmann/json.hpp>

#include "backend/live/Pages.h"
#include "engine/core/Crypto.h"

namespace Backend {
namespace {

using Engine::Json;
using namespace Live;

Answer List(const Call& call) {
    const std::optional<Files> files = FilesFor(call);
    if (!files) return Answer::Error(404, "There is no such page");
    Json list = Json::array();
    for (const auto& [name, content] : *files) {
        list.push_back(
            {{"key", name}, {"size", content.size()}, {"sha256", Engine::ToHex(Engine::Sha256(content))}});
    }
    return Json{{"files", list}};
}

// One that was broken off goes on: "Range: bytes=1000-".
Answer Fetch(const Call& call) {
    const std::optional<Files> files = FilesFor(call);
    const auto file = files ? files->find(call.path[3]) : Files::const_iterator();
    // The files are tested first, as without them the iterator belongs to no map and may not be
    // compared.
    if (!files || file == files->end()) return Answer::Error(404, "There is no such file");
    constexpr std::string_view bytes = "bytes=";
    const std::string range = call.Header("range");
    // Other ranges, such as "bytes=0-99", get the whole file with 200.
    if (!range.starts_with(bytes) || !range.ends_with('-')) return {200, file->second};
    const auto from = static_cast<std::size_t>(std::atoll(range.c_str() + bytes.size()));
    // Of 1500 bytes, 1000 leaves 500 to send, while 1500 leaves none.
    if (from >= file->second.size()) return Answer::Error(416, "Nothing is left");
    return {206, file->second.substr(from)};
}

}  // namespace

// Hands out the pages of offers, to anybody.
Service LivePages() {
    return {.names = {"live"},
            .operations = {{"GET /pages/*/*/catalog.json", List, Asks::Anybody},
                           {"GET /pages/*/*/*", Fetch, Asks::Anybody}}};
}

}  // namespace Backend
