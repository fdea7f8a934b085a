#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/support/TicketScreen.h"

namespace Rivoze::Support {

// How players get help on their device. Whatever fails is told in the log, never to the caller.
class ICustomerSupportProvider {
public:
    virtual ~ICustomerSupportProvider() = default;

    virtual void Initialize() = 0;
    virtual bool IsInitialized() const = 0;

    // What tickets tell of the player and the device. It keeps what it was told before under other numbers.
    virtual void SetMetadata(const FieldValues& metadata) = 0;
    // What it has to add itself.
    virtual FieldValues GetMetadata() const = 0;

    virtual void ShowHelpCenter() = 0;
    virtual void ShowHelpCenterSection(std::int64_t sectionId) = 0;
    virtual void ShowHelpCenterArticle(std::int64_t articleId) = 0;
    virtual void ShowSupport() = 0;
    virtual void CreateAndShowTicket(const std::vector<std::string>& tags) = 0;
    // A form that players can't change.
    virtual void CreateAndShowTicket(const TicketForm& form, const std::vector<std::string>& tags) = 0;
};

// Opens the answers in the browser, where there are no windows for them.
class UrlSupportProvider : public ICustomerSupportProvider {
public:
    void Initialize() override { isInitialized = true; }
    bool IsInitialized() const override { return isInitialized; }
    void SetMetadata(const FieldValues&) override {}
    FieldValues GetMetadata() const override { return {}; }
    void ShowHelpCenter() override { OpenUrl(); }
    void ShowHelpCenterSection(std::int64_t) override { OpenUrl(); }
    void ShowHelpCenterArticle(std::int64_t) override { OpenUrl(); }
    void ShowSupport() override { OpenUrl(); }
    void CreateAndShowTicket(const std::vector<std::string>&) override { OpenUrl(); }
    void CreateAndShowTicket(const TicketForm&, const std::vector<std::string>&) override { OpenUrl(); }

private:
    void OpenUrl() const;

    bool isInitialized = false;
};

// Where there is no help at all.
class NullSupportProvider : public ICustomerSupportProvider {
public:
    void Initialize() override {}
    bool IsInitialized() const override { return true; }
    void SetMetadata(const FieldValues&) override {}
    FieldValues GetMetadata() const override { return {}; }
    void ShowHelpCenter() override {}
    void ShowHelpCenterSection(std::int64_t) override {}
    void ShowHelpCenterArticle(std::int64_t) override {}
    void ShowSupport() override {}
    void CreateAndShowTicket(const std::vector<std::string>&) override {}
    void CreateAndShowTicket(const TicketForm&, const std::vector<std::string>&) override {}
};

}  // namespace Rivoze::Support
