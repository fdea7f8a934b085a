/*
 * Passes links between two runs of the program through a Unix datagram socket bound to a file. The
 * later run connects and sends with HandOver; the running game binds the file and looks for
 * messages each frame, or each second while it is away.
 */
#include "engine/app/LinkInbox.h"

#include <fcntl.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <array>

#include "engine/frame/AppState.h"
#include "engine/frame/FrameLoop.h"

namespace Engine {
namespace {

constexpr const char* linksStep = "links";

// Connects to the place, or takes it.
using Joining = int (*)(int, const sockaddr*, socklen_t);
int Open(const std::filesystem::path& place, Joining join) {
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    const std::string path = place.string();
    // The name must leave room for its closing zero, which the zeroed address supplies. Where 108
    // bytes are reserved, 107 fit.
    if (path.size() >= sizeof address.sun_path) return -1;
    path.copy(address.sun_path, path.size());
    const int opened = ::socket(AF_UNIX, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (opened >= 0 && join(opened, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0)
        return opened;
    if (opened >= 0) ::close(opened);
    return -1;
}

}  // namespace

bool LinkInbox::HandOver(const std::filesystem::path& place, const std::string& link) {
    const int game = Open(place, ::connect);
    if (game < 0) return false;
    // The socket doesn't block, so a full queue counts as not taken instead of holding the program
    // up.
    const bool isTaken = ::send(game, link.data(), link.size(), 0) == static_cast<ssize_t>(link.size());
    ::close(game);
    return isTaken;
}

LinkInbox::LinkInbox(std::filesystem::path wanted, std::function<void(const std::string&)> wantsToHear)
    : place(std::move(wanted)),
      opened(std::move(wantsToHear)) {
    // Another game of this player runs, and keeps it.
    if (const int other = Open(place, ::connect); other >= 0) {
        ::close(other);
        // The socket stays -1, which tells the destructor to leave the other game's file alone.
        return;
    }
    std::error_code ignored;
    std::filesystem::create_directories(place.parent_path(), ignored);
    // A game that crashed leaves its file behind. Nobody answers there, yet binding would fail as
    // long as it exists.
    std::filesystem::remove(place, ignored);
    socket = Open(place, ::bind);
    if (socket < 0) return;
    FrameLoop::Current().Add(Phase::arrivals, linksStep, [this] { Look(); });
    away = AppState::Current().everySecondAway.Subscribe([this] { Look(); });
}

LinkInbox::~LinkInbox() {
    if (socket < 0) return;
    FrameLoop::Current().Remove(linksStep);
    AppState::Current().everySecondAway.Unsubscribe(away);
    ::close(socket);
    std::error_code ignored;
    std::filesystem::remove(place, ignored);
}

// Takes one message at most, so several waiting links are opened one call after another. With none
// waiting, recv returns -1 at once.
void LinkInbox::Look() {
    std::array<char, 4096> link;
    const ssize_t length = ::recv(socket, link.data(), link.size(), 0);
    if (length > 0) opened({link.data(), static_cast<std::size_t>(length)});
}

}  // namespace Engine
