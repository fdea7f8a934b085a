#include "platform/notifications/DesktopNotices.h"

#include <gio/gio.h>

namespace Vuderaz::Platform {
namespace {

// Whoever shows notices answers at once, or never.
constexpr int longestWait = 500;  // milliseconds

GVariant* Ask(GDBusConnection& bus, const char* what, GVariant* arguments) {
    constexpr const char* service = "org.freedesktop.Notifications";
    return g_dbus_connection_call_sync(&bus, service, "/org/freedesktop/Notifications", service, what,
                                       arguments, nullptr, G_DBUS_CALL_FLAGS_NONE, longestWait, nullptr,
                                       nullptr);
}

}  // namespace

// A computer without a desktop has no such bus, and must not start one.
bool DesktopNotices::Connect() {
    if (!bus && g_getenv("DBUS_SESSION_BUS_ADDRESS"))
        bus.reset(g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr), [](GDBusConnection* connection) {
            if (connection) g_object_unref(connection);
        });
    return bus != nullptr;
}

std::optional<std::uint32_t> DesktopNotices::Show(const std::string& title, const std::string& text) {
    if (!Connect()) return std::nullopt;
    const std::unique_ptr<char, decltype(&g_free)> plain(g_markup_escape_text(text.c_str(), -1), g_free);
    GVariant* answer = Ask(*bus, "Notify",
                           g_variant_new("(susssasa{sv}i)", "loopride", 0U, "applications-games",
                                         title.c_str(), plain.get(), nullptr, nullptr, -1));
    if (!answer) return std::nullopt;
    std::uint32_t notice = 0;
    g_variant_get(answer, "(u)", &notice);
    g_variant_unref(answer);
    return notice;
}

void DesktopNotices::Close(std::uint32_t notice) {
    if (!Connect()) return;
    if (GVariant* answer = Ask(*bus, "CloseNotification", g_variant_new("(u)", notice)))
        g_variant_unref(answer);
}

}  // namespace Vuderaz::Platform
