#pragma once

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

// A file that people have written, comments included. Whatever is wrong with it is told with its name.
inline nlohmann::ordered_json ReadJson(const std::filesystem::path& path) {
    try {
        std::ifstream file(path);
        if (!file) throw std::runtime_error("it can't be read");
        return nlohmann::ordered_json::parse(file, nullptr, true, true);
    } catch (const std::exception& error) {
        throw std::runtime_error(path.string() + ": " + error.what());
    }
}
