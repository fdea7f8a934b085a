/*
 * Stands between the game's support requests and the help desk's windows, and tells the logger of
 * the steps. Initialize makes the windows and starts the desk, whose answer arrives as an event
 * and sets the status. Requests to show something or to set metadata go through Do, which runs
 * them only once the status is Initialised and turns exceptions into a logged failure. That a
 * window opened or a ticket was sent is learnt from the desk's events, bound after a successful
 * start. Dispose takes it back to the beginning, so Initialize can run again.
 */
#include "game/support/ZendeskSupportProvider.h"

#include <stdexcept>

#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"
#include "engine/scene/Templates.h"

namespace Rivoze::Support {
namespace {

constexpr const char* sdkVersion = "1.2.5";
constexpr std::int64_t sdkVersionField = 12709377868433;

constexpr SupportStep initializeRequest{"Request to initialize the Zendesk SDK", "INITIALIZE_REQUEST"},
    initializeSuccess{"Zendesk SDK initialize succeeded", "INITIALIZE_SUCCESS"},
    initializeFailed{"Zendesk SDK initialize failed", "INITIALIZE_FAILED", true},
    terminateRequest{"Request to terminate the Zendesk SDK", "TERMINATE_REQUEST"},
    terminateSuccess{"Zendesk SDK terminate succeeded", "TERMINATE_SUCCESS"},
    helpCenterOpened{"Help Center window was opened", "SHOW_HELP_CENTER_WINDOW_SUCCESS"},
    helpCenterClosed{"Help center window was closed", "HIDE_HELP_CENTER_WINDOW_SUCCESS"},
    supportOpened{"Support window was opened", "SHOW_SUPPORT_WINDOW_SUCCESS"},
    supportClosed{"Support window was closed", "HIDE_SUPPORT_WINDOW_SUCCESS"},
    ticketRequest{"Request to submit ticket", "SUBMIT_TICKET_REQUEST"},
    ticketSuccess{"Ticket was submitted", "SUBMIT_TICKET_SUCCESS"},
    ticketFailed{"Ticket submission failed", "SUBMIT_TICKET_FAILED"},
    metadataSuccess{"Set metadata was successful", "SET_METADATA_SUCCESS"};

}  // namespace

const ZendeskSupportProvider::Steps ZendeskSupportProvider::helpCenter{
    {"Request to show help center window", "SHOW_HELP_CENTER_WINDOW_REQUEST"},
    {"Help Center window open failed", "SHOW_HELP_CENTER_WINDOW_FAILED"}};
const ZendeskSupportProvider::Steps ZendeskSupportProvider::support{
    {"Request to show support window", "SHOW_SUPPORT_WINDOW_REQUEST"},
    {"Support window open failed", "SHOW_SUPPORT_WINDOW_FAILED"}};

// --- Its life

void ZendeskSupportProvider::BindInputAdapter(Engine::Event<>& escapeKeyPressed) {
    // Bound to this provider and not to listening, so it survives Dispose and serves the next desk
    // as well. It needs no desk yet, as the key does nothing until one has started.
    escapeKeyPressed.Subscribe(Engine::Handle(this), [this] {
        if (IsInitialized() && desk) desk->Back();
    });
}

void ZendeskSupportProvider::Initialize() {
    if (status != InitialisationStatus::NotInitialised) {
        // The step only points at the text, so the string has to stand until Tell returns.
        const std::string text = Engine::Format("Zendesk provider has already been initialized. Status: {0}",
                                                Engine::NameOf(status));
        return Tell({text.c_str(), "ALREADY_INITIALIZED", true});
    }
    // Set before the desk exists, so a second Initialize during the start is refused.
    status = InitialisationStatus::InProgress;
    try {
        Tell(initializeRequest);
        Engine::SceneObject& window = Engine::Templates::Current().Make(configuration.windows);
        window.SetName("Dired.Modules.CustomerSupport");
        window.KeepAcrossScenes();
        desk = window.Get<HelpDesk>();
        if (!desk) {
            // Dispose reaches the window only through desk, so without one it has to be destroyed
            // here. The exception ends in the catch below and sets Failed.
            window.Destroy();
            throw std::runtime_error("There are no windows for it");
        }
        // Settings and subscriptions come before Start, so that the desk has its values and an
        // answer given during Start isn't missed.
        desk->appId = configuration.appId;
        desk->clientId = configuration.clientId;
        desk->address = configuration.Url();
        desk->remembersIdentity = configuration.userCanResetAnonymousIdentity;
        const Engine::Handle self(listening);
        desk->started.Subscribe(self, [this] { OnInitializeSuccess(); });
        desk->startFailed.Subscribe(self, [this](const std::string& error) { OnInitializeFailed(error); });
        desk->Start(networking);
    } catch (const std::exception& error) {
        OnInitializeFailed(error.what());
    }
}

void ZendeskSupportProvider::OnInitializeSuccess() {
    // Only now, so window and ticket events aren't told before the start has succeeded.
    BindEvents();
    status = InitialisationStatus::Initialised;
    Tell(initializeSuccess);
}

void ZendeskSupportProvider::OnInitializeFailed(const std::string& error) {
    status = InitialisationStatus::Failed;
    Tell(initializeFailed, &error);
}

void ZendeskSupportProvider::BindEvents() {
    const Engine::Handle self(listening);
    // If the desk is destroyed from elsewhere, the provider returns to NotInitialised by itself.
    desk->destroyed.Subscribe(self, [this] { Dispose(); });
    desk->ticketsChanged.Subscribe(self,
                                   [this](bool isOpen) { Tell(isOpen ? supportOpened : supportClosed); });
    desk->centerChanged.Subscribe(
        self, [this](bool isOpen) { Tell(isOpen ? helpCenterOpened : helpCenterClosed); });
    desk->submissionStarted.Subscribe(self, [this] { TellOfTicket(ticketRequest); });
    desk->submitted.Subscribe(self, [this] { TellOfTicket(ticketSuccess); });
    desk->submissionFailed.Subscribe(
        self, [this](const std::string& error) { TellOfTicket(ticketFailed, &error); });
}

void ZendeskSupportProvider::Dispose() {
    // Lets a second call pass without effect, such as the destructor's after an earlier Dispose.
    if (status == InitialisationStatus::NotInitialised) return;
    Tell(terminateRequest);
    status = InitialisationStatus::NotInitialised;
    // Cuts the desk's events before it is destroyed. Otherwise the old desk's destroyed event,
    // coming late, could dispose of a new one.
    listening.RenewHandles();
    if (desk) desk->Object().Destroy();
    desk = nullptr;
    Tell(terminateSuccess);
}

// --- What it is asked for

void ZendeskSupportProvider::Do(const Steps& steps, const std::function<void()>& action) {
    // Two steps are told here: why it can't be done, and that this request failed. The action
    // doesn't run.
    if (!IsInitialized()) {
        const std::string text = Engine::Format("Zendesk provider hasn't been initialized yet. Status: {0}",
                                                Engine::NameOf(status));
        Tell({text.c_str(), "NOT_INITIALIZED", true});
        const std::string error = "Zendesk sdk not initialized";
        return Tell(steps.failure, &error);
    }
    try {
        Tell(steps.request);
        action();
    } catch (const std::exception& error) {
        const std::string text = error.what();
        Tell(steps.failure, &text);
    }
}

void ZendeskSupportProvider::SetMetadata(const FieldValues& metadata) {
    constexpr Steps steps{{"Set metadata request", "SET_METADATA_REQUEST"},
                          {"Set metadata failed", "SET_METADATA_FAILED"}};
    Do(steps, [&] {
        desk->Tickets().SetHiddenCustomFields(metadata);
        Tell(metadataSuccess);
    });
}

// Tells what the provider itself adds, not what SetMetadata was given.
FieldValues ZendeskSupportProvider::GetMetadata() const { return {{sdkVersionField, sdkVersion}}; }

void ZendeskSupportProvider::OpenHelpCenter(const std::function<void()>& open) {
    Do(helpCenter, [&] {
        // Offered anew each time, because an earlier ticket may have left a single Locked form or
        // a Hidden choice.
        desk->Tickets().OfferForms(configuration.forms, FormChoice::Free);
        open();
    });
}

void ZendeskSupportProvider::ShowHelpCenter() {
    OpenHelpCenter([this] { desk->Center().Open(); });
}

void ZendeskSupportProvider::ShowHelpCenterSection(std::int64_t sectionId) {
    // sectionId may be captured by reference, as Do calls the action before it returns.
    OpenHelpCenter([&] { desk->Center().OpenSection(sectionId); });
}

void ZendeskSupportProvider::ShowHelpCenterArticle(std::int64_t articleId) {
    OpenHelpCenter([&] { desk->Center().OpenArticle(articleId); });
}

void ZendeskSupportProvider::OpenTicket(std::vector<TicketForm> forms, FormChoice choice,
                                        const std::vector<std::string>& tags) {
    Do(support, [&] {
        // The forms must be offered before the ticket opens, since the screen builds its list and
        // questions from them on opening.
        desk->Tickets().OfferForms(std::move(forms), choice);
        desk->OpenTicket(tags);
    });
}

void ZendeskSupportProvider::ShowSupport() { OpenTicket(configuration.forms, FormChoice::Free, {}); }

void ZendeskSupportProvider::CreateAndShowTicket(const std::vector<std::string>& tags) {
    // Hidden makes SelectedForm give null, so the ticket goes out under defaultForm, although the
    // forms are offered.
    OpenTicket(configuration.forms, FormChoice::Hidden, tags);
}

void ZendeskSupportProvider::CreateAndShowTicket(const TicketForm& form,
                                                 const std::vector<std::string>& tags) {
    // With a list of one, OfferForms resets the index to 0 and so chooses this form.
    OpenTicket({form}, FormChoice::Locked, tags);
}

// --- What it tells

void ZendeskSupportProvider::Tell(const SupportStep& step, const std::string* error) const {
    Vuderaz::Platform::TextMap parameters{{"subdomain", configuration.Url()}};
    if (error) parameters.Set("error", *error);
    logger.Tell(step, parameters);
}

void ZendeskSupportProvider::TellOfTicket(const SupportStep& step, const std::string* error) const {
    // Needs a desk, and is called only from the desk's own events. With no form chosen, the
    // parameter is sent empty.
    const TicketForm* form = desk->Tickets().SelectedForm();
    Vuderaz::Platform::TextMap parameters{{"form", form ? std::to_string(form->id) : ""},
                                          {"subdomain", configuration.Url()}};
    if (error) parameters.Set("error", *error);
    logger.Tell(step, parameters);
}

}  // namespace Rivoze::Support
