#pragma once

#include <vector>

#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Toggle.h"
#include "game/park/section/Attraction.h"
#include "game/scenes/Popup.h"
#include "game/ui/PlayerPicture.h"
#include "localization/LocalizedText.h"

namespace Game {

// Lets the player choose a name and one of the pictures. Nothing changes until it is saved.
class ProfilePopup : public Popup {
public:
    static auto Fields() {
        using Self = ProfilePopup;
        return Popup::Fields() +
               Engine::Members<&Self::profileName, &Self::portrait, &Self::gridRoot, &Self::landmark,
                               &Self::stars, &Self::wins, &Self::closeButton>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&ProfilePopup::SaveAndClose, &ProfilePopup::EditName,
                                                     &ProfilePopup::ShowCloseButton>();
    }

    void SaveAndClose();
    // Who must have a name first gets no other way out.
    void ShowCloseButton(bool isShown) { closeButton->SetActive(isShown); }
    void EditName() { profileName->Activate(); }

    void WhenCreated() override;

private:
    // The face of the linked account, if there is one.
    static Engine::Task<> OfferLinkedPicture(Engine::Handle<ProfilePopup> self, std::string account);
    void AddChoice(int picture);

    Engine::Handle<Engine::InputField> profileName;
    Engine::Handle<PlayerPicture> portrait;
    Engine::Handle<Engine::GridGroup> gridRoot;
    Engine::Handle<Attraction> landmark;  // of the park that the player builds
    Engine::Handle<Engine::Label> stars, wins;
    Engine::Handle<Engine::SceneObject> closeButton;
    int chosen = 0;
};

}  // namespace Game
