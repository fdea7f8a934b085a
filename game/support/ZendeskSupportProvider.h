#pragma once

#include <functional>

#include "game/support/HelpDesk.h"
#include "game/support/SupportConfiguration.h"
#include "game/support/SupportLogger.h"
#include "game/support/SupportProvider.h"

namespace Rivoze::Support {

// Lets players ask the help desk. Its windows stand while this does.
class ZendeskSupportProvider : public ICustomerSupportProvider, public Engine::Handled {
public:
    enum class InitialisationStatus { NotInitialised, InProgress, Initialised, Failed };

    ZendeskSupportProvider(const SupportLogger& logger, const SupportConfiguration& configuration,
                           Vuderaz::Platform::IPlatformNetworking& networking)
        : logger(logger),
          configuration(configuration),
          networking(networking) {}
    ~ZendeskSupportProvider() override { Dispose(); }

    // It leads back in the windows.
    void BindInputAdapter(Engine::Event<>& escapeKeyPressed);

    // Once; a failure isn't tried again.
    void Initialize() override;
    bool IsInitialized() const override { return status == InitialisationStatus::Initialised; }
    // It may be initialised anew.
    void Dispose();

    void SetMetadata(const FieldValues& metadata) override;
    FieldValues GetMetadata() const override;
    void ShowHelpCenter() override;
    void ShowHelpCenterSection(std::int64_t sectionId) override;
    void ShowHelpCenterArticle(std::int64_t articleId) override;
    void ShowSupport() override;
    void CreateAndShowTicket(const std::vector<std::string>& tags) override;
    void CreateAndShowTicket(const TicketForm& form, const std::vector<std::string>& tags) override;

private:
    void OnInitializeSuccess();
    void OnInitializeFailed(const std::string& error);
    void BindEvents();

    // The steps of a request, and what becomes of it.
    struct Steps {
        SupportStep request, failure;
    };
    static const Steps helpCenter, support;
    void Do(const Steps& steps, const std::function<void()>& action);
    void OpenHelpCenter(const std::function<void()>& open);
    void OpenTicket(std::vector<TicketForm> forms, FormChoice choice, const std::vector<std::string>& tags);

    void Tell(const SupportStep& step, const std::string* error = nullptr) const;
    void TellOfTicket(const SupportStep& step, const std::string* error = nullptr) const;

    const SupportLogger& logger;
    const SupportConfiguration& configuration;
    Vuderaz::Platform::IPlatformNetworking& networking;
    InitialisationStatus status = InitialisationStatus::NotInitialised;
    Engine::Handle<HelpDesk> desk;
    // Until the desk goes. That takes until the frame's end, and there may be another one by then.
    Engine::Handled listening;
};

}  // namespace Rivoze::Support
