#pragma once

#include <optional>
#include <string>

#include "engine/async/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "localization/LocalizedText.h"

namespace Game {

// A bin at home: its ring shows how full it is. One whose feature isn't open yet is locked, and tells when
// that is. One that is switched off isn't there at all.
class InventoryBin : public Engine::Component {
public:
    static auto Fields() {
        using Self = InventoryBin;
        return Engine::Members<&Self::feature, &Self::piece, &Self::ring, &Self::icon, &Self::lock,
                               &Self::unlockLevel, &Self::glow, &Self::info, &Self::times, &Self::words>();
    }
    static auto Operations() {
        using Self = InventoryBin;
        return Engine::Members<&Self::Explain, &Self::ShowPercentage, &Self::ResetBin>();
    }

    // Pieces wait that it doesn't show yet. None fly to one that isn't there, as without an arcade.
    bool HasNews() const;
    // They fly in from a place in the world, and count as shown. Those of a full bin go on waiting until it
    // is emptied, so that its award is seen even if the game ends first.
    Engine::Routine Fill(Engine::Vec3 from);
    // The moment before it is emptied.
    Engine::Routine ShowFull();
    // What it holds by now, at once.
    void ShowLevel();

    // --- For who wants the player's eye on it. Promised to other programs.

    Engine::Routine Blink(int times, float seconds);
    // It grows on its way.
    Engine::Routine FlyTo(Engine::Vec3 target, float size, float seconds);
    // Something has landed in it.
    void Shake();
    // Below it stands what it brings, or how full it is.
    void ShowAward(const std::string& text);
    void ShowPercentage();
    // Back where it belongs, without a word.
    void ResetBin();

    // What it is good for, or when it opens.
    void Explain();

    const std::string& Feature() const { return feature; }
    // Not locked any more, as the player sees it.
    bool IsOpen() const { return icon->IsActiveSelf(); }

    void WhenCreated() override;
    void WhenEnabled() override;

private:
    void ShowLock();

    std::string feature;  // a FeatureNames value
    std::string info;     // the dialog that tells what it is good for
    Engine::Name piece;   // the picture of what fills it
    Engine::Handle<Engine::Image> ring;
    Engine::Handle<Engine::SceneObject> icon, lock, glow;
    Engine::Handle<Vuderaz::Localization::LocalizedText> unlockLevel;  // below the lock
    Engine::Handle<Engine::Label> times, words;  // how often it is full, and what is said below it
    std::optional<Engine::Vec2> place;           // while it is elsewhere
    int shown = 0;                               // pieces
};

}  // namespace Game
