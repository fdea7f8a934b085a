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

bool Seat::Take() const {
    if (::flock(file, LOCK_EX | LOCK_NB) != 0) return false;
    // Nobody shall look for whoever sat here before.
    return ::ftruncate(file, 0) == 0;
}

std::string Seat::Address() const {
    std::array<char, 4096> text;
    const ssize_t size = ::pread(file, text.data(), text.size(), 0);
    const std::string address(text.data(), static_cast<std::size_t>(std::max<ssize_t>(size, 0)));
    return address.ends_with('}') ? address : "";
}

void Seat::Announce(const std::string& address) const {
    if (::pwrite(file, address.data(), address.size(), 0) != static_cast<ssize_t>(address.size()))
        throw std::system_error(errno, std::generic_category(), "Nobody can be told where the servers are");
}

}  // namespace Backend
