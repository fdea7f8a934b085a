#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/ReadData.h"

namespace Backend {

struct Request {
    std::string method;
    // "/documents/a%20b" is {"documents", "a b"}.
    std::vector<std::string> path;
    std::map<std::string, std::string> query;
    // By names in small letters.
    std::map<std::string, std::string> headers;
    std::string body;

    // Takes a method, and an address without its host: "/documents/a%20b?tenant_id=x".
    static Request To(std::string method, std::string_view target);

    // Empty when it wasn't sent.
    std::string Header(const std::string& name) const;
    std::string Query(const std::string& name) const;
    // Throws DataError, which is answered with what is wrong.
    template <class T>
    T Read() const {
        return Engine::ReadAs<T>(Engine::ParseJson(body));
    }
};

struct Answer {
    int status = 200;
    std::string body = "{}";

    Answer() = default;
    Answer(int status, std::string body) : status(status), body(std::move(body)) {}
    Answer(const Engine::Json& json);
    static Answer Error(int status, const std::string& message);
};

// One of the servers that the game knows by name. A service lists what it can be asked:
//
//     On("GET /documents/*", [this](const Request& request) { return Fetch(request.path[1]); });
class Service {
public:
    virtual ~Service() = default;

    // Whatever goes wrong in a handler is an answer as well.
    Answer Take(const Request& request) const;

protected:
    using Handler = std::function<Answer(const Request&)>;

    // A star stands for any one part of the path.
    void On(std::string_view pattern, Handler handler);

private:
    struct Route {
        Request pattern;
        Handler handler;
    };

    std::vector<Route> routes;
};

}  // namespace Backend
