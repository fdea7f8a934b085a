#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct _GDBusConnection;

namespace Vuderaz::Platform {

// The service with which desktops show short notices of their programs. Many computers have none.
class DesktopNotices {
public:
    struct Notice {
        std::string title, text;
        std::string picture{};  // a file; the desktop's own for games when empty
        bool isQuiet = false;
    };

    DesktopNotices() = default;
    ~DesktopNotices();
    DesktopNotices(const DesktopNotices&) = delete;
    DesktopNotices& operator=(const DesktopNotices&) = delete;

    // Its number, as long as it is seen; none where nobody shows it. It may take the place of another one.
    std::optional<std::uint32_t> Show(const Notice& notice, std::optional<std::uint32_t> replaced = {});
    void Close(std::uint32_t notice);
    // Which ones the player has touched since this was last asked.
    std::vector<std::uint32_t> TakeTouched();

private:
    bool Connect();

    std::shared_ptr<_GDBusConnection> bus;
    unsigned int listening = 0;
    std::vector<std::uint32_t> touched;
};

}  // namespace Vuderaz::Platform
