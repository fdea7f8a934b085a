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
    // Which ones have gone since this was last asked, as the player has touched them or put them away.
    struct Gone {
        std::uint32_t notice = 0;
        bool isTouched = false;

        friend bool operator==(const Gone&, const Gone&) = default;
    };
    std::vector<Gone> TakeGone();

private:
    bool Connect();

    std::shared_ptr<_GDBusConnection> bus;
    unsigned int listening = 0;
    std::vector<Gone> gone;
};

}  // namespace Vuderaz::Platform
