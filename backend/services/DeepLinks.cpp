#include "backend/Service.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"

namespace Backend {
namespace {

using Engine::Json;

struct LinkRequest {
    std::string domain, action_id, payload;
    std::int64_t seconds_to_expire = 0;

    static auto Fields() {
        using Own = LinkRequest;
        return Engine::Members<&Own::domain, &Own::action_id, &Own::payload, &Own::seconds_to_expire>();
    }
};

struct InstallRequest {
    std::string originating_deeplink_short_id;

    static auto Fields() { return Engine::Members<&InstallRequest::originating_deeplink_short_id>(); }
};

std::int64_t Now() { return Engine::Clock::Current().UtcNow().UnixSeconds(); }

Answer Fetch(const Call& call, const std::string& shortId) {
    const std::vector<Row> found = call.database.Run(
        "SELECT action, creator, tenant, domain, payload, expires FROM links "
        "WHERE id = ? AND (expires = 0 OR expires > ?)",
        {shortId, Now()});
    if (found.empty()) return Answer::Error(404, "There is no such link, or no longer");
    const Row& link = found[0];
    const std::size_t colon = link[2].rfind(':');
    return Json{{"deep_link",
                 {{"short_id", shortId},
                  {"action_id", link[0]},
                  {"creator_account_id", link[1]},
                  {"platform_project_id", link[2].substr(0, colon)},
                  {"platform_environment", colon == std::string::npos ? "" : link[2].substr(colon + 1)},
                  {"domain", link[3]},
                  {"payload", link[4]},
                  {"short_link", "https://" + link[3] + '/' + shortId},
                  {"expiration_timestamp", link.Number(5)}}}};
}

Answer Open(const Call& call) { return Fetch(call, call.path[1]); }

Answer Create(const Call& call, const LinkRequest& wanted) {
    if (wanted.domain.empty() || wanted.action_id.empty())
        return Answer::Error(400, "A link needs a domain and an action");
    call.database.Run("DELETE FROM links WHERE tenant = ? AND creator = ? AND expires BETWEEN 1 AND ?",
                      {call.player.tenant, call.player.id, Now()});
    const std::string shortId = Engine::ToHex(Engine::SecretBytes(5));
    const std::int64_t expires = wanted.seconds_to_expire > 0 ? Now() + wanted.seconds_to_expire : 0;
    call.database.Run("INSERT INTO links VALUES (?, ?, ?, ?, ?, ?, ?)",
                      {shortId, call.player.tenant, call.player.id, wanted.domain, wanted.action_id,
                       wanted.payload, expires});
    if (call.IsTooMuchIn("links", "creator")) return Answer::Error(409, "These are too many links");
    return Fetch(call, shortId);
}

Json InstallOf(const Call& call, const std::string& link, const std::string& account, std::int64_t time) {
    const std::string& tenant = call.player.tenant;
    const std::size_t colon = tenant.find(':');
    return {{"Id", link + '/' + account},
            {"originating_deeplink_short_id", link},
            {"account_id", account},
            {"platform_project_id", tenant.substr(0, colon)},
            {"platform_environment", colon == tenant.npos ? "" : tenant.substr(colon + 1)},
            {"timestamp", time}};
}

// Whoever installs the game twice by one link counts once.
Answer Install(const Call& call, const InstallRequest& wanted) {
    const std::string& shortId = wanted.originating_deeplink_short_id;
    const Answer link = Fetch(call, shortId);
    if (link.IsRefusal()) return link;
    call.database.Run("INSERT OR IGNORE INTO installs VALUES (?, ?, ?)", {shortId, call.player.id, Now()});
    return Json{{"install_event", InstallOf(call, shortId, call.player.id, Now())},
                {"originating_deeplink", Engine::ParseJson(link.body)["deep_link"]}};
}

Answer ListInstalls(const Call& call) {
    constexpr int most = 1'000;
    const std::string& shortId = call.path[1];
    Json installs = Json::array();
    for (const Row& row : call.database.Run(
             "SELECT account, time FROM installs WHERE link = ? ORDER BY time LIMIT ?", {shortId, most}))
        installs.push_back(InstallOf(call, shortId, row[0], row.Number(1)));
    return Json{{"installs", installs}};
}

// Their links may have gone before them.
void Forget(const Call& call) {
    call.database.Run(
        "DELETE FROM installs WHERE account = ? AND NOT EXISTS (SELECT 1 FROM links WHERE id = link AND "
        "tenant <> ?)",
        {call.player.id, call.player.tenant});
}

}  // namespace

// Gives out short links and knows what each is for. Whoever has one may open it, also before they have an
// account.
Service DeepLinks() {
    return {
        .names = {"deep-link"},
        .tables = {"links (id TEXT PRIMARY KEY, tenant TEXT, creator TEXT, domain TEXT, action TEXT, "
                   "payload TEXT, expires INTEGER) WITHOUT ROWID",
                   "installs (link TEXT, account TEXT, time INTEGER, PRIMARY KEY (link, account)) "
                   "WITHOUT ROWID"},
        .indexes = {"links_of_player ON links (tenant, creator)", "installs_of_player ON installs (account)",
                    "installs_by_time ON installs (link, time)"},
        .operations = {{"POST /deeplink", Create},
                       {"GET /deeplink/*", Open, Asks::Anybody},
                       {"POST /install", Install},
                       {"GET /installs/*", ListInstalls}},
        .forget = Forget};
}

}  // namespace Backend
