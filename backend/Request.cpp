/*
 * Turns the text of a request into parts that can be compared and looked up, and builds answers
 * out of JSON. To cuts an address at its signs first and decodes each piece only then, so that an
 * encoded slash or ampersand stays inside its piece. Lookups afterwards work on decoded text and
 * give an empty string for what is missing.
 */
#include "backend/Request.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>
#include <set>

namespace Backend {
namespace {

std::string Decoded(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char letter = 0;
        const std::string_view digits = text.substr(std::min(i + 1, text.size()), 2);
        const char* end = digits.data() + digits.size();
        // Both digits have to be hexadecimal: "%20" becomes a space, while "%2" at the end or
        // "%zz" stays as it was written.
        if (text[i] == '%' && digits.size() == 2 &&
            std::from_chars(digits.data(), end, letter, 16).ptr == end) {
            plain += static_cast<char>(letter);
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

// Calls back with each part that isn't empty.
template <class Action>
void ForEachPart(std::string_view text, char sign, Action action) {
    while (!text.empty()) {
        const std::string_view part = text.substr(0, text.find(sign));
        // The part goes together with the sign behind it; the last one has none, hence the min.
        // "a//b" gives "a", an empty part that is skipped, and "b".
        text.remove_prefix(std::min(part.size() + 1, text.size()));
        if (!part.empty()) action(part);
    }
}

std::string ValueOf(const std::map<std::string, std::string>& map, const std::string& name) {
    const auto entry = map.find(name);
    return entry == map.end() ? "" : entry->second;
}

}  // namespace

Request Request::To(std::string method, std::string_view target) {
    Request request{.method = std::move(method)};
    const std::size_t question = std::min(target.find('?'), target.size());
    ForEachPart(target.substr(0, question), '/',
                [&](std::string_view part) { request.path.push_back(Decoded(part)); });
    ForEachPart(target.substr(std::min(question + 1, target.size())), '&', [&](std::string_view part) {
        const std::size_t equals = std::min(part.find('='), part.size());
        // Without an equals sign the whole part is the name, and its value is empty. Of a name
        // that comes twice, the last value stays.
        request.query[Decoded(part.substr(0, equals))] =
            Decoded(part.substr(std::min(equals + 1, part.size())));
    });
    return request;
}

std::string Request::Path() const {
    std::string whole;
    for (const std::string& part : path) whole += '/' + part;
    return whole;
}

std::string Request::Header(const std::string& name) const { return ValueOf(headers, name); }
std::string Request::Query(const std::string& name) const { return ValueOf(query, name); }

std::vector<std::string> Request::Names(const std::string& query) const {
    std::vector<std::string> names;
    // These look into text, which therefore has to outlive them.
    std::set<std::string_view> known;
    const std::string text = Query(query);
    ForEachPart(text, ',', [&](std::string_view name) {
        name.remove_prefix(std::min(name.find_first_not_of(' '), name.size()));
        if (!name.empty() && known.insert(name).second) names.emplace_back(name);
    });
    return names;
}

Answer::Answer(const Engine::Json& json) : body(Engine::WriteJson(json)) {}

Answer Answer::Error(int status, const std::string& message) {
    return {status, Answer(Engine::Json{{"code", status}, {"message", message}}).body};
}

}  // namespace Backend
