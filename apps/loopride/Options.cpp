#include "apps/loopride/Options.h"

#include <stdexcept>

#include "engine/storage/Files.h"

namespace {

constexpr const char* usage =
    "loopride [--scene NAME] [--content DIR] [--store DIR] [--headless SECONDS [--shot FILE]]\n"
    "  --scene NAME         begin there\n"
    "  --content DIR        look for the game's files there first\n"
    "  --store DIR          keep what the player does there\n"
    "  --headless SECONDS   run so much time of the game without a window\n"
    "  --shot FILE          then draw the last frame into a PNG";

}  // namespace

Options Options::Read(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string name = words[i];
        if (i + 1 == count) throw std::invalid_argument(usage);
        const std::string value = words[++i];
        if (name == "--scene") {
            options.scene = value;
        } else if (name == "--content") {
            options.content.emplace_back(value);
        } else if (name == "--store") {
            options.store = value;
        } else if (name == "--headless") {
            options.headless = true;
            options.seconds = std::stod(value);
        } else if (name == "--shot") {
            options.shot = value;
        } else {
            throw std::invalid_argument(usage);
        }
    }
    if (options.store.empty() && !options.headless) options.store = Engine::Files::UsualFolder();
    // What the build made, and what is read as it was written.
    options.content.emplace_back(LOOPRIDE_BUILT_CONTENT);
    options.content.emplace_back(LOOPRIDE_CONTENT);
    return options;
}
