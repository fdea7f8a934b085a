#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "backend/Service.h"

namespace Backend {

// One clan, as the database keeps it, and who is in it.
class Clan {
public:
    // Others find out by its words what went wrong.
    struct Refusal : std::runtime_error {
        Refusal(int status, const std::string& reason) : std::runtime_error(reason), status(status) {}
        int status;
    };
    struct Member {
        std::string account;
        // From 1 on. An owner stands above all.
        int level;
        std::string message, approver;
        bool isApproved, isDenied;
    };
    static constexpr int elder = 2, leader = 3;

    // Refuses where there is none.
    Clan(const Call& call, const std::string& id);

    const std::string& Owner() const { return row[1]; }
    bool IsOpen() const { return row.Number(3) != 0; }
    bool TakesEverybody() const { return row.Number(4) != 0; }
    const std::string& Region() const { return row[5]; }
    const std::string& Description() const { return row[6]; }

    // Those who stand highest first, and with them who would like to be one. The owner isn't among them.
    std::vector<Member> Members() const;
    int Size() const;
    Member Find(const std::string& account) const;
    // 0 for strangers.
    int RankOf(const std::string& account) const;

    void Write(const Member& member) const;
    void Remove(const std::string& account) const;
    void GiveTo(const std::string& account) const;

    // What others read of it in a list.
    Engine::Json Summary() const;

private:
    std::vector<Member> Select(const std::string& which, std::initializer_list<Value> values) const;

    const Call& call;
    std::string id;
    Row row;
};

}  // namespace Backend
