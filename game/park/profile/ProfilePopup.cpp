/*
 * Fills the popup from the profile and the player's progress, and keeps the picked picture in
 * `chosen` until SaveAndClose hands it to the profile together with the typed name. AddChoice
 * makes one toggle for a picture, and its listener updates both `chosen` and the portrait. The
 * face of a linked account joins the grid later, when its search ends, if the popup still exists.
 */
#include "game/park/profile/ProfilePopup.h"

#include "engine/core/Format.h"
#include "engine/scene/Templates.h"
#include "game/park/BusinessScene.h"
#include "game/park/profile/Profile.h"
#include "game/state/GlobalManager.h"
#include "game/state/ProfilePictures.h"
#include "game/ui/GenericToast.h"
#include "game/ui/LinkedPictures.h"
#include "game/ui/NumberText.h"
#include "localization/Localizer.h"
#include "rules/ProfilePictures.h"

namespace Game {

void ProfilePopup::WhenCreated() {
    Popup::WhenCreated();
    const Profile& profile = Profile::Instance();
    const PlayerData& player = GlobalManager::Instance().playerData;
    if (profile.HasOwnName()) profileName->SetText(profile.name.Get());
    portrait->Show(profile.PictureName());
    // Set before the choices are added, because AddChoice compares with it to decide which toggle
    // starts out on.
    chosen = profile.picture.Get();
    constexpr int middle = 2;
    landmark->Show(Scene<Rivoze::Source::BusinessScene>().Section().View().Look(), middle,
                   Attraction::lastStage);
    stars->SetText(NumberText(player.stars.Get()));
    // The match level is the one to be played next: at level 8 the player has won 7.
    wins->SetText(NumberText(player.matchLevel.Get() - 1));
    if (!profile.facebookId.empty()) OfferLinkedPicture(Engine::Handle(*this), profile.facebookId);
    for (int picture = 0; picture < Rules::profilePictures; ++picture) AddChoice(picture);
}

// Static, with a handle in place of `this`, because the popup may be closed during the search.
Engine::Task<> ProfilePopup::OfferLinkedPicture(Engine::Handle<ProfilePopup> self, std::string account) {
    const std::shared_ptr<const LinkedPictures::Shown> found =
        co_await LinkedPictures::Instance().Find(std::move(account));
    if (!found || !self) co_return;
    // It is one more than the rows hold.
    self->gridRoot->columns = 6;
    self->gridRoot->cell = {130, 136};
    self->gridRoot->spacing = {8, 44};
    self->AddChoice(ProfilePictures::linked);
}

void ProfilePopup::AddChoice(int picture) {
    Engine::SceneObject& choice =
        Engine::Templates::Current().Make("park/ProfilePicture", &gridRoot->Object());
    choice.SetName(Engine::Format("Picture{0}", picture));
    const std::string name = ProfilePictures::NameOf(*ProfilePictures::GetProfileFilePath(picture),
                                                     Profile::Instance().facebookId);
    choice.GetInChildren<PlayerPicture>(true)->Show(name);
    Engine::Toggle* const toggle = choice.Get<Engine::Toggle>();
    toggle->Show(picture == chosen);
    // Added after the first state is shown, so that showing it can't reach this listener.
    toggle->onChange.AddListener([this, toggle, picture, name] {
        // A toggle that goes off says nothing about the new choice, so `chosen` changes only
        // through one that goes on.
        if (!toggle->IsOn()) return;
        chosen = picture;
        portrait->Show(name);
    });
}

void ProfilePopup::SaveAndClose() {
    Profile& profile = Profile::Instance();
    // Who hasn't got a name yet may go on without.
    const bool staysNameless = profileName->Text().empty() && !profile.HasOwnName();
    // The default name keeps HasOwnName false. Somebody who had a name and emptied the field is
    // refused by Save, and the popup stays open with a toast.
    if (profile.Save(staysNameless ? Profile::nameless : profileName->Text(), chosen)) return Close();
    GenericToast::Show(Vuderaz::Localization::Localizer::Localize("empty_profile_name"));
}

}  // namespace Game
