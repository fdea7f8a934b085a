#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "localization/LocalizedText.h"

namespace Game {

// What the bar says beside a page's tab; nothing when empty. Whoever knows it stands on the page's object. It
// is asked in every frame, also before the page was ever seen.
class TabBadge {
public:
    virtual ~TabBadge() = default;
    virtual std::string Badge() const = 0;
};

// One of home's pages, which lie side by side. Each is a template that begins with "park/Page", and a line in
// "Safe" of home's scene: their order there is the order in the bar. Until its feature has opened, a page
// says when that will be.
class HomePage : public Engine::Component {
public:
    static auto Fields() {
        using Self = HomePage;
        return Engine::Members<&Self::icon, &Self::label, &Self::badgeSprite, &Self::badgeEdge,
                               &Self::feature, &Self::needsServers, &Self::parts,
                               Engine::Optional(&Self::content), Engine::Optional(&Self::locked),
                               Engine::Optional(&Self::opensAt), Engine::Optional(&Self::waiting)>();
    }
    static auto Operations() {
        return Engine::Members<&HomePage::Leave, &HomePage::OpenDialog, &HomePage::Play>();
    }

    // In the bar: the picture, the text's key, and the ground of its badge with the edge of its letters.
    Engine::Name icon;
    std::string label;
    Engine::Name badgeSprite = "ui/badge";
    std::optional<Engine::Color> badgeEdge;

    // A FeatureNames value, or empty.
    const std::string& Feature() const { return feature; }
    // The bar leaves out what can't open for this player: a feature that is switched off, or what needs
    // servers where there are none.
    bool IsAnnounced() const;
    bool IsOpen() const;
    std::string Badge() const;

    // Brings it into sight, or the park again, whatever the player does.
    void Open();
    void Leave();
    // For whoever turns the pages: shows it so many units beside its place, or takes it out of play.
    void ShowAt(float x);
    void Hide();

    // Whether the servers still have to say what it shows, as on a slow line once it has opened. Whoever
    // fills it knows.
    void SetWaiting(bool isWaiting);

    // For its buttons.
    void OpenDialog(const std::string& name);
    void Play();

    // When the page is first seen.
    void WhenCreated() override;

private:
    std::string feature;
    bool needsServers = false;  // as all features do
    // What belongs to it, but stands elsewhere.
    std::vector<Engine::Handle<Engine::SceneObject>> parts;
    // One of them is seen; the park has none.
    Engine::Handle<Engine::SceneObject> content, locked;
    Engine::Handle<Vuderaz::Localization::LocalizedText> opensAt;  // a level
    Engine::Handle<Engine::SceneObject> waiting;
    float shift = 0;
};

}  // namespace Game
