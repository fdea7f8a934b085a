#pragma once

#include <filesystem>
#include <string>

namespace Backend {

// What servers remember can only be in one program's hands. Games that name the same folder share it: each
// starts a program of its own, the first one there serves them all, and the others stand by to take its seat.
class Seat {
public:
    explicit Seat(const std::filesystem::path& folder);
    ~Seat();
    Seat(const Seat&) = delete;
    Seat& operator=(const Seat&) = delete;

    // False while somebody else sits there. It is free again when their program ends, however that comes.
    bool Take() const;
    // Where whoever sits there is found. Empty while they are still getting ready.
    std::string Address() const;
    // For whoever has taken it: where the last one was found who sat there.
    std::string Former() const;
    void Announce(const std::string& address) const;

private:
    std::string Read() const;

    int file;
};

}  // namespace Backend
