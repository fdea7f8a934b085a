#include "backend/Service.h"

#include <algorithm>
#include <iostream>

namespace Backend {

Operation::Operation(std::string_view pattern, std::function<Answer(const Call&)> function, Asks who)
    : pattern(pattern),
      example(Request::To(std::string(pattern.substr(0, pattern.find(' '))),
                          pattern.substr(pattern.find(' ') + 1))),
      function(std::move(function)),
      who(who) {}

bool Operation::Fits(const Request& request) const {
    return request.method == example.method &&
           std::ranges::equal(
               request.path, example.path,
               [](const std::string& part, const std::string& own) { return own == "*" || own == part; });
}

Answer Operation::Take(const Call& call) const {
    try {
        Transaction transaction(call.database);
        const Answer answer = function(call);
        if (!answer.IsRefusal()) transaction.Commit();
        return answer;
    } catch (const Engine::DataError& error) {
        return Answer::Error(400, error.what());
    } catch (const std::exception& error) {
        std::cerr << "The backend failed at a request: " << error.what() << std::endl;
        return Answer::Error(500, "This went wrong here, not at your side");
    }
}

// Each stands in the file of its name.
std::vector<Service> AllServices() {
    using File = Service();
    std::vector<Service> services;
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
    SERVICE(RemoteConfig);
    SERVICE(SignInProviders);
    SERVICE(Texts);
    SERVICE(Time);
    SERVICE(UserReports);

#undef SERVICE
    return services;
}

}  // namespace Backend
