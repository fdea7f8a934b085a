/*
 * Tries the desktop notices against a session bus that the test plays itself. Desktop listens on a
 * Unix socket, names it in DBUS_SESSION_BUS_ADDRESS and takes in one connection on its own thread,
 * where a filter answers the calls that come in. A test makes Desktop first, shows a notice
 * through the code under test, and calls Meet before it sends signals or ends the bus, for only
 * then is the connection there to use. Signals arrive in their own time, so the tests ask again
 * until they see the effect.
 */
#include "platform/notifications/DisplayedNotifications.h"

#include <gio/gio.h>
#include <gio/gunixsocketaddress.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <string_view>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/frame/Runtime.h"

namespace Vuderaz::Platform {
namespace {

// The bus of a desktop with nothing on it but who shows notices, and numbers them all 7.
class Desktop {
public:
    Desktop() {
        // A socket file left by an earlier process of the same number would make the new bind
        // fail, as the address would be in use.
        std::filesystem::remove(place);
        GSocketAddress* const address = g_unix_socket_address_new(place.c_str());
        g_socket_listener_add_address(listener, address, G_SOCKET_TYPE_STREAM, G_SOCKET_PROTOCOL_DEFAULT,
                                      nullptr, nullptr, nullptr);
        g_object_unref(address);
        ::setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + place).c_str(), 1);
        // Accepting blocks until somebody connects, and that somebody is the test's own thread, so
        // it can't wait here.
        arriving = std::thread([this] { TakeIn(); });
    }
    // Needs Meet to have been called: a std::thread destroyed while still joinable ends the
    // process, and game is set only by that thread.
    ~Desktop() {
        ::unsetenv("DBUS_SESSION_BUS_ADDRESS");
        std::filesystem::remove(place);
        g_object_unref(game);
        g_object_unref(listener);
    }
    Desktop(const Desktop&) = delete;
    Desktop& operator=(const Desktop&) = delete;

    void Touch(std::uint32_t notice) { Tell("ActionInvoked", g_variant_new("(us)", notice, "default")); }
    void PutAway(std::uint32_t notice) {
        constexpr std::uint32_t byThePlayer = 2;
        Tell("NotificationClosed", g_variant_new("(uu)", notice, byThePlayer));
    }
    // Closed from the bus's side, so the game learns of it only by a broken connection.
    void End() { g_dbus_connection_close_sync(game, nullptr, nullptr); }
    // Once the game is on the bus.
    void Meet() { arriving.join(); }

private:
    static constexpr const char* name = ":1.1";

    void Tell(const char* what, GVariant* arguments) {
        GDBusMessage* const told = g_dbus_message_new_signal("/org/freedesktop/Notifications",
                                                             "org.freedesktop.Notifications", what);
        // A real bus stamps the sender on each message, but this is a direct line without one. The
        // name must be the one Answer gives when asked who is there, or a client that listens to
        // that owner would ignore the signal.
        g_dbus_message_set_sender(told, name);
        // The message takes over the floating variant, so it isn't released here.
        g_dbus_message_set_body(told, arguments);
        g_dbus_connection_send_message(game, told, G_DBUS_SEND_MESSAGE_FLAGS_NONE, nullptr, nullptr);
        g_object_unref(told);
    }
    void TakeIn() {
        GSocketConnection* const line = g_socket_listener_accept(listener, nullptr, nullptr, nullptr);
        char* const id = g_dbus_generate_guid();
        // Returns only when the client has gone through the handshake. Processing is delayed until
        // the filter stands, as the client's first call might otherwise come before anyone could
        // answer it.
        game = g_dbus_connection_new_sync(
            G_IO_STREAM(line), id,
            static_cast<GDBusConnectionFlags>(G_DBUS_CONNECTION_FLAGS_AUTHENTICATION_SERVER |
                                              G_DBUS_CONNECTION_FLAGS_DELAY_MESSAGE_PROCESSING),
            nullptr, nullptr, nullptr);
        g_free(id);
        g_object_unref(line);
        g_dbus_connection_add_filter(game, Answer, nullptr, nullptr);
        g_dbus_connection_start_message_processing(game);
    }
    // Returning the message passes it on; returning null means it was dealt with, and then the
    // filter has to release it.
    static GDBusMessage* Answer(GDBusConnection* game, GDBusMessage* message, gboolean isIncoming, void*) {
        // Filters also see what goes out, the answers sent below among it.
        if (!isIncoming) return message;
        GDBusMessage* const answer = g_dbus_message_new_method_reply(message);
        const bool isNotice = std::string_view(g_dbus_message_get_member(message)) == "Notify";
        // Notify is answered with a number, any other call with the bus name, which serves for
        // greeting the bus as well as for asking who owns a name.
        g_dbus_message_set_body(answer, isNotice ? g_variant_new("(u)", 7) : g_variant_new("(s)", name));
        g_dbus_connection_send_message(game, answer, G_DBUS_SEND_MESSAGE_FLAGS_NONE, nullptr, nullptr);
        g_object_unref(answer);
        g_object_unref(message);
        return nullptr;
    }

    const std::string place =
        std::filesystem::temp_directory_path() / ("loopride-bus-" + std::to_string(::getpid()));
    GSocketListener* listener = g_socket_listener_new();
    GDBusConnection* game = nullptr;
    std::thread arriving;
};

TEST(DesktopNoticesTest, TheGameHearsOfTouchesAndOutlivesTheDesktopsBus) {
    Desktop desktop;
    DesktopNotices notices;
    EXPECT_EQ(notices.Show({"Hello", "Come & play"}), 7u);
    desktop.Meet();
    desktop.Touch(7);
    std::vector<DesktopNotices::Gone> gone;
    while (gone.empty()) gone = notices.TakeGone();
    EXPECT_EQ(gone, (std::vector<DesktopNotices::Gone>{{7, true}}));
    desktop.End();
    // The end of the line may be noticed late, so some calls may still succeed; the first one
    // without a number ends the loop.
    while (notices.Show({"Hello", "Come & play"})) {
    }
    EXPECT_TRUE(notices.TakeGone().empty());
}

TEST(DesktopNoticesTest, WhatThePlayerHasPutAwayIsNotShownAgain) {
    const Engine::Runtime runtime({Engine::Clock::Source::Hand});
    Desktop desktop;
    DisplayedNotifications displayed;
    displayed.Show("1", {"Cake", "It is in the oven", Engine::Clock::Current().UtcNow()});
    desktop.Meet();
    EXPECT_TRUE(displayed.Shows("1"));
    // 7 is the number the bus gave the notice kept under "1". There is no expectation after this:
    // if the closing were missed, the loop below would not end.
    desktop.PutAway(7);
    while (displayed.Shows("1")) displayed.Refresh();
}

}  // namespace
}  // namespace Vuderaz::Platform
