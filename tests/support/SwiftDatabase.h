#pragma once

#include <algorithm>
#include <array>
#include <stdexcept>

#include "backend/Database.h"

namespace Backend {

// Lies in memory, and refuses what would take longer with each player who comes: to look through a whole
// table, or through all that a tenant has there.
class SwiftDatabase : public Database {
public:
    SwiftDatabase() : Database(":memory:") {
        examine = [this](const std::string& sql) {
            const auto isBegin = [&](const char* word) { return sql.starts_with(word); };
            const std::array looking{"SELECT", "INSERT", "UPDATE", "DELETE"};
            if (isTest || std::ranges::none_of(looking, isBegin)) return;
            std::string plan;
            for (const Row& step : Database::Run("EXPLAIN QUERY PLAN " + sql)) plan += step[3] + '\n';
            if (IsSlow(sql, plan)) throw std::logic_error("An index is missing for " + sql + '\n' + plan);
        };
    }

    // Tests themselves may look at everything.
    std::vector<Row> Run(std::string_view sql, std::initializer_list<Value> values = {}) {
        isTest = true;
        std::vector<Row> rows = Database::Run(sql, values);
        isTest = false;
        return rows;
    }

private:
    static bool IsSlow(const std::string& sql, const std::string& plan) {
        const auto has = [](const std::string& text, const char* part) {
            return text.find(part) != text.npos;
        };
        // The first few of them are soon found, if they needn't be sorted.
        if (has(sql, " LIMIT ") && !has(plan, "TEMP B-TREE")) return false;
        if (has(plan, "(tenant=?)\n") || has(plan, "AUTOMATIC")) return true;
        for (std::size_t at = 0; (at = plan.find("SCAN ", at)) != plan.npos; ++at) {
            const std::string step = plan.substr(at, plan.find('\n', at) - at);
            const auto isPart = [&](const char* part) { return has(step, part); };
            if (std::ranges::none_of(std::array{"CONSTANT", "subquery", "VIRTUAL", "sqlite_master"}, isPart))
                return true;
        }
        return false;
    }

    bool isTest = false;
};

}  // namespace Backend
