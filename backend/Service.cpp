/*
 * Matches requests with operations, answers them and keeps the tables behind them. Once Fits has
 * accepted a request, Take runs the operation's function in a transaction; where the function
 * wants a record, the body is checked and parsed on the way there. MakeTables has to come before
 * operations that use the tables, and Forget clears a player out of them.
 */
#include "backend/Service.h"

#include <algorithm>

#include "backend/Bounds.h"
#include "engine/core/Journal.h"

namespace Backend {
namespace {

// At most. Reading them takes much longer.
std::size_t CountValues(const std::string& json) {
    // One for the outermost value, and one for each comma or opening bracket outside of texts.
    // "[1,2]" gives 3, which is exact; "{}" gives 2, one too many.
    std::size_t count = 1;
    bool isText = false;
    for (std::size_t at = 0; at < json.size(); ++at) {
        const char letter = json[at];
        if (letter == '"') isText = !isText;
        // The letter behind a backslash is skipped, as an escaped quote doesn't end the text.
        if (isText && letter == '\\') ++at;
        if (!isText && (letter == ',' || letter == '[' || letter == '{')) ++count;
    }
    return count;
}

}  // namespace

Operation::Operation(std::string_view pattern, std::function<Answer(const Call&)> function, Asks who,
                     Says what)
    : pattern(pattern),
      example(Request::To(std::string(pattern.substr(0, pattern.find(' '))),
                          pattern.substr(pattern.find(' ') + 1))),
      function(std::move(function)),
      who(who),
      what(what) {}

// Counts before it parses, so that a body with too many values never reaches the parser. Notes are
// measured as JSON, with their quotes and escapes. This runs within Take, which makes a 400 of the
// error.
Engine::Json Operation::Read(const std::string& body, Says what) {
    if (CountValues(body) > Bounds::mostValues) throw Engine::DataError("these are too many values");
    Engine::Json read = Engine::ParseJson(body);
    if (what != Says::Notes) return read;
    for (const auto& [name, note] : read.items()) {
        if (Engine::WriteJson(note).size() > Bounds::longestNote)
            throw Engine::DataError(name + " is too long");
    }
    return read;
}

// Table and column become part of the statement itself, so they have to be names from the code,
// never from a request.
bool Call::IsTooMuchIn(const std::string& table, const std::string& column) const {
    return database
               .Run("SELECT count(*) FROM " + table + " WHERE tenant = ? AND " + column + " = ?",
                    {player.tenant, player.id})[0]
               .Number(0) > Bounds::mostRows;
}

bool Operation::Fits(const Request& request) const {
    return request.method == example.method &&
           std::ranges::equal(
               request.path, example.path,
               [](const std::string& part, const std::string& own) { return own == "*" || own == part; });
}

Answer Operation::Take(const Call& call) const {
    try {
        // Stands inside the try, so that it is gone before an error is answered below.
        Transaction transaction(call.database);
        const Answer answer = function(call);
        if (!answer.IsRefusal()) transaction.Commit();
        return answer;
    } catch (const Engine::DataError& error) {
        return Answer::Error(400, error.what());
    } catch (const std::exception& error) {
        // The details go to the journal; whoever asked gets a general sentence.
        Engine::LogError(std::string("The backend failed at a request: ") + error.what());
        return Answer::Error(500, "This went wrong here, not at your side");
    }
}

// Each stands in the file of its name.
std::vector<Service> AllServices() {
    using File = Service();
    std::vector<Service> services;
// File is a function type, so "File Friends;" declares the function Friends() of this namespace,
// and the next line calls it. A service that is listed but not defined shows up when linking.
#define SERVICE(Name) \
    File Name;        \
    services.push_back(Name())

    SERVICE(Analytics);
    SERVICE(Audiences);
    SERVICE(Authentication);
    SERVICE(ClanRecommendations);
    SERVICE(Clans);
    SERVICE(CloudSave);
    SERVICE(Collector);
    SERVICE(Configuration);
    SERVICE(DeepLinks);
    SERVICE(Friends);
    SERVICE(Leaderboards);
    SERVICE(LiveAlbums);
    SERVICE(LiveBlasts);
    SERVICE(LiveOffers);
    SERVICE(LivePages);
    SERVICE(LiveWheels);
    SERVICE(RemoteConfig);
    SERVICE(SignInProviders);
    SERVICE(Store);
    SERVICE(Support);
    SERVICE(Texts);
    SERVICE(Time);
    SERVICE(UserReports);
    SERVICE(Wallet);

#undef SERVICE
    return services;
}

// One that was made before it had all of its columns gets the others now. Its older rows have nothing there.
void MakeTable(const std::string& table, Database& database) {
    const std::string name = table.substr(0, table.find(' '));
    database.Run("CREATE TABLE IF NOT EXISTS " + table);
    // A second, temporary table made from the same definition shows which columns belong there,
    // without anybody having to parse the definition.
    database.Run("CREATE TEMP TABLE " + table);
    // Where friends lacks its column friend, this runs "ALTER TABLE main.friends ADD COLUMN friend
    // TEXT". The bare name would mean the temporary table. Of a column only name and type are
    // carried over, not its constraints.
    for (const Row& column :
         database.Run("SELECT name, type FROM pragma_table_info(?, 'temp') WHERE name NOT "
                      "IN (SELECT name FROM pragma_table_info(?, 'main'))",
                      {name, name}))
        database.Run("ALTER TABLE main." + name + " ADD COLUMN " + column[0] + ' ' + column[1]);
    database.Run("DROP TABLE temp." + name);
}

void MakeTables(const std::vector<Service>& services, Database& database) {
    for (const Service& service : services) {
        // Tables go first, as an index may name a column that was just added.
        for (const std::string& table : service.tables) MakeTable(table, database);
        for (const std::string& index : service.indexes) database.Run("CREATE INDEX IF NOT EXISTS " + index);
    }
}

void Forget(const Player& player, Database& database, const Settings& settings) {
    for (const Service& service : AllServices()) {
        if (service.forget) service.forget({{}, player, database, settings});
    }
    // All name players like this in what they remember, also of the dealings between two of them.
    for (const Row& place : database.Run(
             "SELECT sqlite_master.name, columns.name FROM sqlite_master, "
             "pragma_table_info(sqlite_master.name) AS columns WHERE sqlite_master.type = 'table' AND "
             "columns.name IN ('player', 'account', 'friend', 'sender', 'receiver', 'creator', 'reporter') "
             "AND EXISTS (SELECT 1 FROM pragma_table_info(sqlite_master.name) WHERE name = 'tenant')"))
        database.Run("DELETE FROM " + place[0] + " WHERE tenant = ? AND " + place[1] + " = ?",
                     {player.tenant, player.id});
}

}  // namespace Backend
