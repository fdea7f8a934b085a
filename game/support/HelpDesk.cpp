/*
 * Runs the windows of the help desk and sends the tickets written there. Each window is made on
 * first use and tied to this object by its events: their opening and closing is passed on, the
 * wish to write leads to OpenTicket and the wish to send to Submit. A ticket is stored before it
 * is sent and erased after success, so a letter that failed can be shown again in a later run.
 * Start has to come before the first sending, as it makes the service client that Submit uses.
 */
#include "game/support/HelpDesk.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "game/ui/LoadingWheel.h"
#include "game/ui/TextPopup.h"
#include "platform/core/networking/ConnectionManager.h"

namespace Rivoze::Support {
namespace {

using Engine::Handle;
using Engine::Json;
using Engine::Result;
using Vuderaz::Platform::ServiceClient;

struct LetterAnswer {
    std::int64_t number = 0;

    static auto Fields() { return Engine::Members<&LetterAnswer::number>(); }
};

std::string Written(const Ticket& ticket) {
    Json fields = Json::object();
    // Keys of a JSON object are text, so field 42 is stored under "42"; Read turns it back into a
    // number.
    for (const auto& [field, value] : ticket.fields) fields[std::to_string(field)] = value;
    return Engine::WriteJson({{"form", ticket.form},
                              {"tags", ticket.tags},
                              {"message", ticket.message},
                              {"name", ticket.name},
                              {"email", ticket.email},
                              {"fields", fields}});
}

Ticket Read(const std::string& letter) {
    // Relies on Written having put in these keys: at() throws where one is missing.
    const Json json = Engine::ParseJson(letter);
    Ticket ticket{.form = json.at("form"),
                  .message = json.at("message"),
                  .name = json.at("name"),
                  .email = json.at("email")};
    for (const auto& [field, value] : json.at("fields").items()) ticket.fields.Set(std::stoll(field), value);
    return ticket;
}

Engine::Task<Result<LetterAnswer>> SendLetter(ServiceClient service, Vuderaz::Platform::TextMap headers,
                                              std::string letter) {
    // Fails at once, so that the player need not wait for a request that can't succeed.
    if (!Vuderaz::Platform::ConnectionManager::IsNetworkReachable())
        co_return Engine::MakeError("There is no network");
    // The player waits, and can try again.
    using std::chrono::seconds;
    co_return co_await service.Ask<LetterAnswer>(
        {.route = "POST /api/v1/letters",
         .body = std::move(letter),
         .headers = std::move(headers),
         .options = {{.requestTimeout = seconds(10), .exponentialBackoffMaxAttempts = 1}}});
}

// Above the other windows.
Vuderaz::Localization::LocalizedText& Tell(Engine::SceneObject& desk, const char* dialog) {
    Game::TextPopup& popup = Engine::Template<Game::TextPopup>(dialog).Make(&desk);
    popup.Open(1);
    // Handed back so that the caller can fill in the text, as Submit does with the number of the
    // letter.
    return *popup.text;
}

}  // namespace

void HelpDesk::Start(Vuderaz::Platform::IPlatformNetworking& networking) {
    service.emplace(networking, address, Vuderaz::Platform::JudgeByKindOfStatus);
    Engine::PreferenceStore& device = Engine::PreferenceStore::Current();
    const std::string outcome = device.Get(nextStart, "");
    // Deleted before it is acted on, so a stored outcome counts for one start only. After "never"
    // neither started nor startFailed is raised.
    if (!outcome.empty()) device.Delete(nextStart);
    if (outcome == "never") return;
    // Put off and not raised here, so whoever calls Start can still subscribe after it has
    // returned.
    After(0, [this, isFailure = outcome == "fail"] {
        isFailure ? startFailed("The help desk was told to fail") : started();
    });
}

HelpCenter& HelpDesk::Center() {
    if (center) return *center;
    center = centerLooks.Make(&Object());
    // Tickets are written above it.
    center->Object().SetSiblingIndex(0);
    center->windowStateChanged.Subscribe([this](bool isOpen) { centerChanged(isOpen); });
    center->wantsToWrite.Subscribe([this] { OpenTicket({}); });
    return *center;
}

TicketScreen& HelpDesk::Tickets() {
    if (ticket) return *ticket;
    ticket = ticketLooks.Make(&Object());
    ticket->windowStateChanged.Subscribe([this](bool isOpen) { ticketsChanged(isOpen); });
    ticket->wantsToSend.Subscribe([this](const Ticket& written) { Submit(written); });
    ticket->wantsToBeForgotten.Subscribe([this] { ResetIdentity(); });
    ticket->wantsToLeave.Subscribe([this] {
        ticket->Close();
        // Asks the handle and not Center(), which would make the window only to close it.
        if (center) center->Close();
    });
    return *ticket;
}

void HelpDesk::OpenTicket(std::vector<std::string> tags) {
    Tickets().Open(std::move(tags));
    // exchange gives the old flag and sets it in one step, and it stands first so that it runs at
    // each opening. Only the first opening in a run can thus bring back a stored letter; a later
    // one never puts it over what the player is writing.
    if (!std::exchange(isUnsentShown, true) && !unsent.Get().empty()) ticket->Restore(Read(unsent.Get()));
    ticket->ShowIdentity({userName.Get(), userEmail.Get()});
}

bool HelpDesk::IsOpen() const {
    return (ticket && ticket->Object().IsActiveSelf()) || (center && center->Object().IsActiveSelf());
}

void HelpDesk::Back() {
    if (ticket && ticket->Object().IsActiveSelf()) return ticket->Close();
    if (center && center->Object().IsActiveSelf()) center->Back();
}

void HelpDesk::Remember(const Ticket& written) {
    if (!remembersIdentity || written.name.empty() || written.email.empty()) return;
    userName.Set(written.name);
    userEmail.Set(written.email);
}

void HelpDesk::ResetIdentity() {
    userName.Set("");
    userEmail.Set("");
    // A letter that waits to be sent knows them as well.
    if (!unsent.Get().empty()) {
        // Only the name and the address are blanked. The message stays, so the letter can still be
        // restored.
        Json letter = Engine::ParseJson(unsent.Get());
        letter["name"] = letter["email"] = "";
        unsent.Set(Engine::WriteJson(letter));
    }
    // The handle is set here, since only an event of the ticket window leads to this method.
    ticket->ShowIdentity({});
    ticket->Close();
}

// Takes the ticket by value, because the coroutine goes on after the event that brought it has
// ended.
Engine::Task<> HelpDesk::Submit(Ticket written) {
    const Handle self(this);
    unsent.Set(Written(written));
    submissionStarted();
    const auto sending =
        SendLetter(*service, Vuderaz::Platform::BasicCredentials(appId, clientId), unsent.Get());
    co_await Game::LoadingWheel::ShowDuring(sending);
    // The desk may have been destroyed during the wait, and all that follows uses its members.
    if (!self) co_return;
    const Result<LetterAnswer> answer = sending.Get();
    if (!answer) {
        // The form is neither cleared nor closed on this path, so the player can send the same
        // ticket again.
        submissionFailed(Engine::Describe(answer.error()));
        Tell(Object(), "help/NotSent");
        co_return;
    }
    // Reached after success only, so a name and an address are remembered once a letter with them
    // has been accepted.
    Remember(written);
    unsent.Set("");
    submitted();
    ticket->Clear();
    ticket->Close();
    Tell(Object(), "help/Sent").SetTokens(answer->number);
}

}  // namespace Rivoze::Support
