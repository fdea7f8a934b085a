#include "game/ui/PlayerPicture.h"

#include "game/state/ProfilePictures.h"

namespace Game {

void PlayerPicture::Show(const std::string& newName) {
    name = newName;
    Get<Engine::Image>()->SetSprite(ProfilePictures::GetProfileImage(name));
    linked.reset();
    if (!ProfilePictures::AccountIn(name).empty()) Load(Engine::Handle(*this), name);
}

Engine::Task<> PlayerPicture::Load(Engine::Handle<PlayerPicture> self, std::string name) {
    const std::shared_ptr<const LinkedPictures::Shown> found =
        co_await LinkedPictures::Instance().Find(std::string(ProfilePictures::AccountIn(name)));
    // It may be somebody else's place by now.
    if (!found || !self || self->name != name) co_return;
    self->linked = found;
    self->Get<Engine::Image>()->SetSprite(found->sprite);
}

}  // namespace Game
