/*
 * Creates a directory of its own for a test and reads and writes whole files by paths relative to
 * it.
 */
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

// A folder of one test's own, gone when the test ends.
class TestFolder {
public:
    TestFolder() {
        std::string pattern = testing::TempDir() + "loopride-test-XXXXXX";
        // mkdtemp replaces the six X in place, so pattern holds the real path afterwards.
        if (!mkdtemp(pattern.data()))
            throw std::filesystem::filesystem_error("No folder for a test", pattern, {});
        path = pattern;
    }
    // A copy would delete the same folder a second time, while the other still uses it.
    TestFolder(const TestFolder&) = delete;
    TestFolder& operator=(const TestFolder&) = delete;
    ~TestFolder() { std::filesystem::remove_all(path); }

    void Write(const std::filesystem::path& file, const std::string& text) const {
        std::filesystem::create_directories((path / file).parent_path());
        std::ofstream(path / file, std::ios::binary) << text;
    }
    std::string Read(const std::filesystem::path& file) const {
        // A file that can't be opened reads as an empty string.
        std::ifstream in(path / file, std::ios::binary);
        return {std::istreambuf_iterator<char>(in), {}};
    }

    std::filesystem::path path;
};
