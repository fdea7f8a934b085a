/*
 * Adds the `sign-in` commands, with which developers decide what a provider's sign-in will answer
 * and then drive the login controller through linking, recovering, unlinking and logging out. The
 * prepared answers live in the controller's `local` entries, one for each provider type. The
 * handlers share the three small lambdas at the top and hold the controller by pointer, so it must
 * outlive the commands.
 */
#include "platform/accounts/providers/Facebook.h"
#include "platform/accounts/providers/LoginController.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

void AddSignInCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    using namespace Account;
    auto* controller = platform.Find<LoginController>();
    if (!controller) return;
    // Takes either name of a provider in any case: `appleid` and `signinwithapple` both give
    // SignInWithApple. An unknown name throws, so no handler goes on without a type.
    const auto typeOf = [](const Words& words) {
        if (const auto type = ProviderTypes::From(words.Text(0))) return *type;
        throw std::invalid_argument("Nobody signs in with " + words.Text(0));
    };
    const auto answer = [=](const Words& words, LocalSignIn next) {
        // Replaces the whole entry, along with any name, pictures and friends given before.
        // `call`, `show-faces` and `befriend` change the entry in place, so they belong after
        // `succeed`.
        controller->local[typeOf(words)] = std::move(next);
        return Done();
    };
    // Who is asked for an address answers in the game, and `list` tells what came of it.
    const auto outcomeOf = [=](ProviderType type, Engine::Task<Result<>> signingIn) {
        // A task that is done, or a player who is logged in already, leaves nothing to ask, so the
        // result is told. Otherwise the command ends at once instead of waiting for the player.
        const bool isAsked = !signingIn.IsDone() && !controller->IsLogged(type);
        return isAsked ? Done() : Told(std::move(signingIn));
    };
    commands.Add(
        "sign-in",
        {{"succeed PROVIDER USER", [=](const Words& words) { return answer(words, {words.Text(1)}); }},
         {"fail PROVIDER REASON",
          [=](const Words& words) {
              return answer(words, {{}, words.Rest(1)});
          }},
         {"cancel PROVIDER",
          [=](const Words& words) {
              return answer(words, {{}, "Login process was cancelled"});
          }},
         {"call PROVIDER NAME",
          [=](const Words& words) {
              controller->local[typeOf(words)].name = words.Rest(1);
              return Done();
          }},
         {"show-faces PROVIDER",
          [=](const Words& words) {
              controller->local[typeOf(words)].hasPictures = true;
              return Done();
          }},
         {"befriend PROVIDER USER",
          [=](const Words& words) {
              controller->local[typeOf(words)].friends.push_back(words.Text(1));
              return Done();
          }},
         {"link PROVIDER",
          [=](const Words& words) {
              return outcomeOf(typeOf(words), controller->AssociateAccountWithProvider(typeOf(words)));
          }},
         {"recover PROVIDER",
          [=](const Words& words) {
              return outcomeOf(typeOf(words), controller->RecoverAccountFromProvider(typeOf(words)));
          }},
         {"unlink PROVIDER",
          [=](const Words& words) {
              return Told(controller->DisassociateAccountFromProvider(typeOf(words)));
          }},
         {"logout PROVIDER",
          [=](const Words& words) {
              // Read before the logout, because it decides whether the command reports success.
              const bool isLogged = controller->IsLogged(typeOf(words));
              controller->Logout(typeOf(words));
              return DoneIf(isLogged, "Nobody was signed in with " + words.Text(0));
          }},
         {"show-game YES-OR-NO",
          [&network = platform.Get<Facebook>()](const Words& words) {
              // OneOf gives the place of the word in the list, so `yes` is 1 and shows the game,
              // and `no` is 0.
              network.ShowGame(words.OneOf(0, {"no", "yes"}) == 1);
              return Done();
          }},
         {"is-waiting PROVIDER",
          [=](const Words& words) {
              return Told(Engine::Json(controller->IsWaitingLoginResponse(typeOf(words))));
          }},
         {"list", [=](const Words&) { return Told(controller->LoadAssociatedProviders()); }}});
}

}  // namespace Vuderaz::Platform
