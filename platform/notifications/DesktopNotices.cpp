/*
 * Shows notices through the notification service of the desktop, spoken to over the session bus
 * with GLib. The connection is made at the first Show or Close and tried again at later ones as
 * long as it fails. Calls block until they are answered or time out, while signals from the
 * service wait in GLib's main context until TakeGone runs it. Hear then adds to the list that
 * TakeGone hands out, so without regular calls of TakeGone no touch is noticed.
 */
#include "platform/notifications/DesktopNotices.h"

#include <gio/gio.h>

#include <utility>

namespace Vuderaz::Platform {
namespace {

// Whoever shows notices answers at once, or never.
constexpr int longestWait = 500;  // milliseconds

// The service uses the same text as its bus name and as the name of its interface, so both places
// take this one.
constexpr const char* service = "org.freedesktop.Notifications";
constexpr const char* place = "/org/freedesktop/Notifications";
// What a touch of the notice itself is called.
constexpr const char* touch = "default";

// Takes over the floating arguments. The result belongs to the caller, who must unref it, and is
// null after any error, as the reason isn't asked for.
GVariant* Ask(GDBusConnection& bus, const char* what, GVariant* arguments) {
    return g_dbus_connection_call_sync(&bus, service, place, service, what, arguments, nullptr,
                                       G_DBUS_CALL_FLAGS_NONE, longestWait, nullptr, nullptr);
}

// "ActionInvoked" tells what was touched, and "NotificationClosed" by a number why a notice has gone.
void Hear(GDBusConnection*, const char*, const char*, const char*, const char*, GVariant* arguments,
          void* gone) {
    std::uint32_t notice = 0;
    const char* action = nullptr;
    // The types tell the two signals apart: two numbers are a notice and the reason for its end, a
    // number and a text are a notice and an action. A notice that is touched and then closed can
    // be listed twice.
    const bool isClosed = g_variant_is_of_type(arguments, G_VARIANT_TYPE("(uu)"));
    if (isClosed) {
        g_variant_get(arguments, "(uu)", &notice, nullptr);
    } else if (g_variant_is_of_type(arguments, G_VARIANT_TYPE("(us)"))) {
        // "&s" borrows the text from the arguments, so it can't be kept beyond this call.
        g_variant_get(arguments, "(u&s)", &notice, &action);
    }
    if (isClosed || (action && std::string_view(action) == touch))
        static_cast<std::vector<DesktopNotices::Gone>*>(gone)->push_back({notice, !isClosed});
}

}  // namespace

DesktopNotices::~DesktopNotices() {
    // Hear holds a pointer to the list in this object, so it must not be called once that is gone.
    if (listening) g_dbus_connection_signal_unsubscribe(bus.get(), listening);
}

// A computer without a desktop has no such bus, and must not start one.
bool DesktopNotices::Connect() {
    if (bus || !g_getenv("DBUS_SESSION_BUS_ADDRESS")) return bus != nullptr;
    // A shared_ptr with its own deleter calls it even for null, which is what a failed connection
    // leaves here, hence the check.
    bus.reset(g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr), [](GDBusConnection* connection) {
        if (connection) g_object_unref(connection);
    });
    if (!bus) return false;
    // The desktop may end its bus, and by default that would end the game as well.
    g_dbus_connection_set_exit_on_close(bus.get(), FALSE);
    // With no member named, all signals of the interface arrive. The address of the list is handed
    // over, which is one reason why this object can't be copied.
    listening = g_dbus_connection_signal_subscribe(bus.get(), service, service, nullptr, place, nullptr,
                                                   G_DBUS_SIGNAL_FLAGS_NONE, Hear, &gone, nullptr);
    return true;
}

std::optional<std::uint32_t> DesktopNotices::Show(const Notice& notice,
                                                  std::optional<std::uint32_t> replaced) {
    if (!Connect()) return std::nullopt;
    // The service may read the text as markup, so characters such as < and & are escaped to appear
    // as themselves. The title is plain text and goes as it is.
    const std::unique_ptr<char, decltype(&g_free)> plain(g_markup_escape_text(notice.text.c_str(), -1),
                                                         g_free);
    GVariantBuilder actions, hints;
    g_variant_builder_init(&actions, G_VARIANT_TYPE("as"));
    // Actions come in pairs of a name and a label. This one stands for the notice itself and needs
    // no label.
    g_variant_builder_add(&actions, "s", touch);
    g_variant_builder_add(&actions, "s", "");
    g_variant_builder_init(&hints, G_VARIANT_TYPE("a{sv}"));
    if (!notice.picture.empty())
        g_variant_builder_add(&hints, "{sv}", "image-path", g_variant_new_string(notice.picture.c_str()));
    if (notice.isQuiet) g_variant_builder_add(&hints, "{sv}", "suppress-sound", g_variant_new_boolean(TRUE));
    // A replaced number of 0 asks for a new notice, and the -1 at the end leaves it to the desktop
    // how long it stays. g_variant_new uses up both builders, so they need no clearing.
    GVariant* answer =
        Ask(*bus, "Notify",
            g_variant_new("(susssasa{sv}i)", "loopride", replaced.value_or(0), "applications-games",
                          notice.title.c_str(), plain.get(), &actions, &hints, -1));
    if (!answer) return std::nullopt;
    std::uint32_t number = 0;
    g_variant_get(answer, "(u)", &number);
    g_variant_unref(answer);
    return number;
}

void DesktopNotices::Close(std::uint32_t notice) {
    if (!Connect()) return;
    if (GVariant* answer = Ask(*bus, "CloseNotification", g_variant_new("(u)", notice)))
        g_variant_unref(answer);
}

std::vector<DesktopNotices::Gone> DesktopNotices::TakeGone() {
    // Runs whatever is waiting without blocking, until nothing is left. This is the default
    // context of the whole program, so other GLib work in it runs here too.
    while (bus && g_main_context_iteration(nullptr, FALSE)) {
    }
    return std::exchange(gone, {});
}

}  // namespace Vuderaz::Platform
