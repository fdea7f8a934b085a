#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

struct _GDBusConnection;

namespace Vuderaz::Platform {

// The service with which desktops show short notices of their programs. Many computers have none.
class DesktopNotices {
public:
    // The notice's number, as long as it is seen; none where nobody shows it.
    std::optional<std::uint32_t> Show(const std::string& title, const std::string& text);
    void Close(std::uint32_t notice);

private:
    bool Connect();

    std::shared_ptr<_GDBusConnection> bus;
};

}  // namespace Vuderaz::Platform
