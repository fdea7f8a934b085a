#pragma once

#include <filesystem>

#include "backend/Service.h"

namespace Backend {

// Offers newer texts than those that the game came with: a file for each language, put into a folder by
// whoever has them.
class Texts : public Service {
public:
    explicit Texts(std::filesystem::path folder);

private:
    Answer Describe(const std::string& language) const;
    Answer Send(const std::string& language) const;

    std::filesystem::path folder;
};

}  // namespace Backend
