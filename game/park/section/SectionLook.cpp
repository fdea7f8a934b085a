#include "game/park/section/SectionLook.h"

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"

namespace Game {

namespace {

template <class T>
T Read(const std::string& file) {
    T read;
    Engine::DataReader::Within(file, [&] {
        const std::optional<std::string> text = Engine::Content::Current().Text(file);
        if (!text) throw Engine::DataError("there is no such file");
        read = Engine::ReadAs<T>(Engine::ParseJson(*text));
    });
    return read;
}

// Which drawings belong to a section.
struct Listed {
    static auto Fields() { return Engine::Members<&Listed::attractions, &Listed::ground>(); }
    std::string attractions, ground;
};

Listed Find(const std::string& section) {
    const auto all = Read<Engine::OrderedMap<std::string, Listed>>("tables/SectionLooks");
    const Listed* listed = all.Find(section);
    if (!listed) throw Engine::DataError("no drawings are listed", section);
    return *listed;
}

constexpr const char* firstPark = "First Park";

}  // namespace

std::shared_ptr<const SectionLook> SectionLook::Load(const std::string& section) {
    auto look = std::make_shared<SectionLook>();
    try {
        const Listed listed = Find(section);
        const std::string folder = "attractions/" + listed.attractions;
        look->ground = "backgrounds/" + listed.ground;
        look->attractions = Read<std::vector<AttractionLook>>(folder + "/attractions");
        Engine::Sprites& sprites = Engine::Sprites::Current();
        const auto pictures = sprites.Open(folder);
        if (!pictures) throw Engine::DataError(Engine::Describe(pictures.error()));
        look->pictures = *pictures;
        sprites.Expect(look->ground);
        return look;
    } catch (const Engine::DataError& error) {
        Engine::LogError("The section '" + section + "' can't be shown: " + error.what());
    }
    // Home stands, with nothing on it if need be.
    return section == firstPark ? std::make_shared<SectionLook>() : Load(firstPark);
}

void SectionLook::Expect(int slot, int stage) const {
    if (slot >= std::ssize(attractions)) return;
    const AttractionLook& look = attractions[static_cast<std::size_t>(slot)];
    const auto before = static_cast<std::size_t>(stage - 1);
    Engine::Sprites::Current().Expect(before < look.stages.size() ? look.stages[before]
                                                                  : look.complete.at(0).picture);
}

}  // namespace Game
