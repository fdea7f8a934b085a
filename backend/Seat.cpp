/*
 * Guards one file in a folder: its lock says who serves, and its text says where. Take locks it
 * and cuts the closing brace off the address, Former puts the brace back for the new holder, and
 * Announce writes a whole address again. So Former belongs between Take and Announce.
 */
#include "backend/Seat.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <system_error>

namespace Backend {

Seat::Seat(const std::filesystem::path& folder)
    : file(::open((folder / "seat.json").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    if (file < 0) throw std::system_error(errno, std::generic_category(), folder.string());
}

Seat::~Seat() { ::close(file); }

// An address is whole as long as somebody may look for it: whoever sits down takes its last letter away.
bool Seat::Take() const {
    if (::flock(file, LOCK_EX | LOCK_NB) != 0) return false;
    const std::string former = Address();
    // Without its brace the text was cut before, or nothing was announced yet; a second cut would
    // spoil what Former returns.
    return former.empty() || ::ftruncate(file, static_cast<off_t>(former.size() - 1)) == 0;
}

std::string Seat::Address() const {
    const std::string text = Read();
    return text.ends_with('}') ? text : "";
}

std::string Seat::Former() const { return Read() + '}'; }

void Seat::Announce(const std::string& address) const {
    const auto size = static_cast<off_t>(address.size());
    // The cut removes what a longer former address leaves behind the new one.
    if (::pwrite(file, address.data(), address.size(), 0) != size || ::ftruncate(file, size) != 0)
        throw std::system_error(errno, std::generic_category(), "Nobody can be told where the servers are");
}

std::string Seat::Read() const {
    std::array<char, 4096> text;
    const ssize_t size = ::pread(file, text.data(), text.size(), 0);
    return {text.data(), static_cast<std::size_t>(std::max<ssize_t>(size, 0))};
}

}  // namespace Backend
