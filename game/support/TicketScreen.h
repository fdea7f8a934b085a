#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/ui/ScrollView.h"
#include "game/support/TicketQuestion.h"

namespace Rivoze::Support {

// Values of a ticket, by the help desk's own numbers of what they tell.
using FieldValues = Engine::OrderedMap<std::int64_t, std::string>;

// A ticket on its way, as the help desk takes it.
struct Ticket {
    std::int64_t form = defaultForm;
    std::vector<std::string> tags;
    std::string message, name, email;
    FieldValues fields;
};

// How players choose what a ticket is about.
enum class FormChoice { Free, Locked, Hidden };

// The form by which players write to whoever runs the game. Whatever they have written stays until it is
// sent.
class TicketScreen : public Engine::Component {
public:
    static auto Fields() {
        using Self = TicketScreen;
        return Engine::Members<&Self::formPanel, &Self::formCaption, &Self::formDropdown, &Self::formMessage,
                               &Self::questionList, &Self::message, &Self::name, &Self::email,
                               &Self::identityPanel, &Self::identityText, &Self::resetText, &Self::scroll>();
    }
    static auto Operations() {
        using Self = TicketScreen;
        return Engine::Members<&Self::Close, &Self::Send, &Self::ResetIdentity, &Self::OpenFormLink,
                               &Self::Leave>();
    }

    // From now on. The first is chosen, unless a ticket waits to be sent.
    void OfferForms(std::vector<TicketForm> offered, FormChoice how);
    // None where players don't choose one.
    const TicketForm* SelectedForm() const;
    // Go along with each ticket, unseen. Others under the same numbers give way.
    void SetHiddenCustomFields(const FieldValues& values);

    void Open(std::vector<std::string> withTags);
    void Close() { Object().SetActive(false); }
    // Out of the help.
    void Leave() { wantsToLeave(); }
    // Marks what is missing, or hands the ticket over.
    void Send();
    // Fills in what was written in an earlier run, and never sent.
    void Restore(const Ticket& written);
    // Nothing is left of it.
    void Clear();

    // Whoever wrote before, as the device remembers them.
    struct Identity {
        std::string name, email;
    };
    void ShowIdentity(const Identity& known);
    void ResetIdentity();
    void OpenFormLink();

    Engine::Event<bool> windowStateChanged;
    Engine::Event<const Ticket&> wantsToSend;
    Engine::Event<> wantsToBeForgotten, wantsToLeave;

    void WhenCreated() override;
    void WhenEnabled() override { windowStateChanged(true); }
    void WhenDisabled() override { windowStateChanged(false); }

private:
    void ReadTexts();
    void ChooseForm(int index);

    FormTexts texts;
    std::vector<TicketForm> forms;
    FormChoice choice = FormChoice::Hidden;
    int selected = 0;
    std::vector<std::string> tags;
    FieldValues hidden;
    Identity identity;
    std::vector<Engine::Handle<TicketQuestion>> questions;

    Engine::Handle<Engine::SceneObject> formPanel;
    Engine::Handle<Engine::Label> formCaption;
    Engine::Handle<Engine::Dropdown> formDropdown;
    Engine::Handle<Engine::Label> formMessage;
    Engine::Handle<Engine::SceneObject> questionList;
    // What every ticket has.
    Engine::Handle<TicketQuestion> message, name, email;
    Engine::Handle<Engine::SceneObject> identityPanel;
    Engine::Handle<Engine::Label> identityText, resetText;
    Engine::Handle<Engine::ScrollView> scroll;
};

}  // namespace Rivoze::Support
