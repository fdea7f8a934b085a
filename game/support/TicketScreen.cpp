/*
 * Runs the form on which a ticket is written: forms are offered, one is chosen, its questions are
 * built, and Send collects the answers into a Ticket for whoever listens to wantsToSend.
 * OfferForms has to come before Open, which reads the texts, fills the dropdown and lets
 * ChooseForm build the questions. Restore fills in questions that already exist, so it belongs
 * after Open. The selected index ties the dropdown, the forms and the questions together.
 */
#include "game/support/TicketScreen.h"

#include <algorithm>
#include <utility>

#include "engine/core/Journal.h"
#include "engine/data/Json.h"
#include "engine/frame/Outside.h"
#include "engine/storage/Content.h"
#include "engine/storage/Files.h"
#include "localization/Localization.h"

namespace Rivoze::Support {

void TicketScreen::WhenCreated() {
    formDropdown->onValueChanged.Subscribe([this](int index) { ChooseForm(index); });
}

// The game may speak another language than at the last time.
void TicketScreen::ReadTexts() {
    const std::string& language = Vuderaz::Localization::Localization::Instance().GetSelectedLanguageId();
    const auto file = Engine::Content::Current().Find("help/forms", {".csv"});
    try {
        // A file that is missing or can't be read counts as empty, and a DataError is only logged,
        // so the captions below are set in either case.
        texts.Read(file ? Engine::ReadWholeFile(*file).value_or("") : "",
                   language == "en" ? "en-us" : language);
    } catch (const Engine::DataError& error) {
        Engine::LogWarning(std::string("[CustomerSupport] ") + error.what());
    }
    formCaption->SetText(
        texts.Of({"usdk_form_label", "Please select the Category of the issue you want to talk about"}));
    for (const auto& question : {message, name, email}) question->SetHint(texts);
    name->SetCaption(texts.Of({"usdk_label_name", "Name"}));
    email->SetCaption(texts.Of({"usdk_label_email", "Email"}));
    resetText->SetText(texts.Of({"usdk_reset", "Reset"}));
}

// --- What it is about

void TicketScreen::OfferForms(std::vector<TicketForm> offered, FormChoice how) {
    // Only from Free to Free does the old index stay, so a half-written ticket keeps its form.
    if (choice != how || how != FormChoice::Free) selected = 0;
    forms = std::move(offered);
    choice = how;
    formDropdown->SetInteractable(how == FormChoice::Free);
    formPanel->SetActive(how != FormChoice::Hidden);
}

const TicketForm* TicketScreen::SelectedForm() const {
    // The index may lie beyond a shorter list offered later, or the list may be empty; both give
    // null. The pointer leads into forms and holds until the next OfferForms.
    const bool isChosen = choice != FormChoice::Hidden && selected < static_cast<int>(forms.size());
    return isChosen ? &forms[static_cast<std::size_t>(selected)] : nullptr;
}

void TicketScreen::ChooseForm(int index) {
    // What several forms ask is answered once.
    FieldValues answered;
    // Answers are saved by field id before the old questions go. If two forms both ask field 7,
    // its answer moves from one to the other; Open relies on this too when it rebuilds the same
    // form.
    for (const auto& question : std::exchange(questions, {})) {
        if (!question) continue;
        answered.Set(question->Id(), question->Answer());
        // Destroying may take until the frame's end, so the old question is hidden at once.
        question->Object().SetActive(false);
        question->Object().Destroy();
    }
    selected = index;
    const TicketForm* form = SelectedForm();
    const std::string note = form ? texts.Of(form->message) : "";
    formMessage->SetText(note);
    formMessage->Object().SetActive(!note.empty());
    if (!form) return;
    for (const TicketField& field : form->fields) {
        TicketQuestion* question = TicketQuestion::Make(field, texts, *questionList);
        if (!question) continue;
        questions.emplace_back(question);
        // Set after Make, so that it replaces the default answer.
        if (const std::string* answer = answered.Find(field.id)) question->SetAnswer(*answer);
    }
}

void TicketScreen::OpenFormLink() {
    const TicketForm* form = SelectedForm();
    if (form && form->url.starts_with("https://")) Engine::Outside::Current().OpenPage(form->url);
}

// --- The ticket

void TicketScreen::SetHiddenCustomFields(const FieldValues& values) {
    for (const auto& [field, value] : values) hidden.Set(field, value);
}

void TicketScreen::Open(std::vector<std::string> withTags) {
    tags = std::move(withTags);
    ReadTexts();
    Object().SetActive(true);
    std::vector<std::string> names;
    for (const TicketForm& form : forms) names.push_back(texts.Of(form.label));
    formDropdown->SetOptions(std::move(names), selected);
    ChooseForm(selected);
}

void TicketScreen::ShowIdentity(const Identity& known) {
    identity = known;
    const bool isKnown = !known.name.empty() || !known.email.empty();
    identityPanel->SetActive(isKnown);
    name->Object().SetActive(!isKnown);
    email->Object().SetActive(!isKnown);
    identityText->SetText(texts.Of({"usdk_label_name", "Name"}) + ": " + known.name + "\n" +
                          texts.Of({"usdk_label_email", "Email"}) + ": " + known.email);
}

void TicketScreen::ResetIdentity() {
    // They may be those of a letter that was restored.
    for (const auto& question : {name, email}) question->SetAnswer("");
    wantsToBeForgotten();
}

void TicketScreen::Send() {
    std::vector<Engine::Handle<TicketQuestion>> all = questions;
    all.push_back(message);
    const TicketQuestion* missing = nullptr;
    for (const auto& question : all) {
        // Check stands first in the condition so that each question gets marked, while missing
        // keeps only the first for scrolling.
        if (!question->Check() && !missing) missing = question.Get();
    }
    if (missing) return scroll->ScrollToTopOf(missing->Object(), 24, 0.3f);

    Ticket ticket{.tags = tags, .message = message->Answer(), .fields = hidden};
    // Without a chosen form the ticket keeps defaultForm.
    if (const TicketForm* form = SelectedForm()) ticket.form = form->id;
    for (const auto& question : questions) ticket.fields.Set(question->Id(), question->Answer());
    // ShowIdentity shows this panel only for a known name or email; otherwise the entry fields
    // hold them.
    const bool isKnown = identityPanel->IsActiveSelf();
    ticket.name = isKnown ? identity.name : name->Answer();
    ticket.email = isKnown ? identity.email : email->Answer();
    wantsToSend(ticket);
}

void TicketScreen::Restore(const Ticket& written) {
    const auto form = std::ranges::find(forms, written.form, &TicketForm::id);
    // Comes first, since the dropdown's change makes ChooseForm build the questions that are
    // filled below. If the form isn't offered any more, only answers whose ids the present form
    // shares are put in.
    if (choice == FormChoice::Free && form != forms.end())
        formDropdown->SetValue(static_cast<int>(form - forms.begin()));
    for (const auto& question : questions) {
        if (const std::string* answer = written.fields.Find(question->Id())) question->SetAnswer(*answer);
    }
    message->SetAnswer(written.message);
    name->SetAnswer(written.name);
    email->SetAnswer(written.email);
}

void TicketScreen::Clear() {
    // Hidden fields and the known identity stay for the next ticket.
    for (const auto& question : {message, name, email}) question->SetAnswer("");
    for (const auto& question : std::exchange(questions, {})) question->Object().Destroy();
    selected = 0;
    scroll->SetNormalizedPosition({0, 1});
}

}  // namespace Rivoze::Support
