#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Json.h"

namespace Backend {

struct Request {
    // The address of whoever asks: "127.0.0.1".
    std::string from;
    std::string method;
    // The name that was asked: "store.loopride.example".
    std::string host;
    // "/documents/a%20b" is {"documents", "a b"}.
    std::vector<std::string> path;
    std::map<std::string, std::string> query;
    // By names in small letters.
    std::map<std::string, std::string> headers;
    std::string body;

    // Takes a method, and an address without its host: "/documents/a%20b?tenant_id=x".
    static Request To(std::string method, std::string_view target);

    // As it was asked for, but without a query: "/documents/a b".
    std::string Path() const;
    // Empty when it wasn't sent.
    std::string Header(const std::string& name) const;
    std::string Query(const std::string& name) const;
    // What stands there between commas, with or without a space behind them, each once.
    std::vector<std::string> Names(const std::string& query) const;
};

struct Answer {
    int status = 200;
    std::string body = "{}";

    Answer() = default;
    Answer(int status, std::string body) : status(status), body(std::move(body)) {}
    Answer(const Engine::Json& json);
    static Answer Error(int status, const std::string& message);

    bool IsRefusal() const { return status >= 400; }
};

}  // namespace Backend
