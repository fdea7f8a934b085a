#include "backend/LineFile.h"

#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "backend/Bounds.h"

namespace Backend {
namespace {

namespace fs = std::filesystem;

void MakeRoom(const fs::path& file) {
    constexpr std::uintmax_t largest = 20 << 20;
    std::error_code missing;
    if (const std::uintmax_t size = fs::file_size(file, missing); missing || size < largest) return;
    fs::path old = file;
    fs::rename(file, old.replace_extension("old.jsonl"), missing);
}

}  // namespace

void AddLines(const fs::path& file, const std::vector<Engine::Json>& lines) {
    MakeRoom(file);
    std::string text;
    for (const Engine::Json& line : lines) {
        text += Engine::WriteJson(line) + '\n';
    }
    std::error_code missing;
    const std::uintmax_t size = fs::file_size(file, missing);
    std::ofstream written(file, std::ios::app);
    written << text;
    written.close();
    // A full disk takes a part of them, and the next line would go on in the middle of one.
    if (!written) {
        fs::resize_file(file, missing ? 0 : size, missing);
        throw std::runtime_error(file.string() + " takes no more");
    }
}

void ExpectFewLines(const std::vector<Engine::Json>& lines, const Engine::Json& beside) {
    if (lines.size() > Bounds::mostAtOnce) throw Engine::DataError("these are too many at once");
    const std::size_t size = Engine::WriteJson(beside).size();
    if (size > Bounds::longestBesideLine || size * lines.size() > Bounds::mostBesideLines)
        throw Engine::DataError("this is too much to stand beside each");
}

}  // namespace Backend
