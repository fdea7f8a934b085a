/*
 * Fills the profile from the server's startup answer and sends the player's own choices the other
 * way. Those choices pass through Save, which trims the name, stores it with the picture and tells
 * the referee. Link goes through it too, once the account is accepted, and may then start a search
 * for the account's face. Both tasks hold a handle across their waits and test it before touching
 * the profile again.
 */
#include "game/park/profile/Profile.h"

#include "engine/core/PlainName.h"
#include "game/server/GameInitializer.h"
#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"
#include "game/state/ProfilePictures.h"
#include "game/ui/LinkedPictures.h"
#include "protocol/routes/ProfileRoutes.h"
#include "protocol/startup.pb.h"

namespace Game {

void Profile::Listen() {
    GameInitializer::Instance().started.Subscribe(
        [](const protos::StartupResponse& told) { Instance().Take(told.player_data().profile()); });
}

void Profile::Take(const protos::Profile& told) {
    id.Set(told.player_id());
    code.Set(told.code());
    // What the player has chosen since the server was asked isn't in its answer.
    if (ServerWrapper::Instance().IsAnswerDue(Rivoze::Server::Routes::ProfileRoutes::Update)) return;
    // An empty name in the answer leaves the stored one, so a player isn't renamed to nothing.
    if (!told.name().empty()) name.Set(told.name());
    facebookId = told.facebook_id();
    picture.Set(ProfilePictures::GetProfileIndexFromFilePath(told.avatar()));
}

std::string Profile::PictureName() const {
    return ProfilePictures::NameOf(ProfilePictures::GetProfileFilePath(picture.Get()).value_or(""),
                                   facebookId);
}

Engine::Task<Engine::Result<>> Profile::Link(std::string account, std::string fullName, bool isRewarded) {
    const Engine::Handle<Profile> self(*this);
    const Engine::Result<> told = co_await Referee::Instance().LinkAccount(account, isRewarded);
    if (!told || !self) co_return told;
    // Set before TakeLinkedPicture, which reads here whose face to look for.
    facebookId = account;
    // A face that was chosen stays.
    const bool hasChosen = HasOwnName() || picture.Get() != 0;
    // Without a space, find gives npos and substr takes the whole name.
    const std::string firstName = fullName.substr(0, fullName.find(' '));
    // Must follow the reading of hasChosen: a borrowed first name makes HasOwnName true, and the
    // face would then not be looked for.
    Save(HasOwnName() || firstName.empty() ? name.Get() : firstName, picture.Get()).Ignore();
    if (!hasChosen) TakeLinkedPicture(self);
    co_return told;
}

Engine::Task<> Profile::TakeLinkedPicture(Engine::Handle<Profile> self) {
    // Copied before the wait, to be compared with whatever account is linked after it.
    const std::string account = self->facebookId;
    const std::shared_ptr<const LinkedPictures::Shown> found =
        co_await LinkedPictures::Instance().Find(account);
    // Somebody else may play by now, or have chosen one.
    if (!found || !self || self->facebookId != account || self->picture.Get() != 0) co_return;
    self->Save(self->name.Get(), ProfilePictures::linked).Ignore();
}

Engine::Result<> Profile::Save(const std::string& newName, int newPicture) {
    constexpr const char* blanks = " \t\r\n";
    if (!Engine::CanBeSeen(newName)) return Engine::MakeError("A player needs a name");
    const std::size_t begin = newName.find_first_not_of(blanks);
    // With " Ann " begin is 1 and the last visible character is at 3, so 3 + 1 - 1 = 3 characters
    // remain.
    name.Set(newName.substr(begin, newName.find_last_not_of(blanks) + 1 - begin));
    picture.Set(newPicture);
    Referee::Instance().TellProfile(name.Get(), ProfilePictures::GetProfileFilePath(newPicture).value_or(""));
    return {};
}

}  // namespace Game
