/*
 * Writes log messages to the journal, with the logger's fields as JSON behind each. Write numbers
 * the named places with Sanitize, fills them through Filled and picks the journal call by level.
 * WithFields doesn't change a logger but makes a new one with the larger set.
 */
#include "liveops/core/logging/DezoLogger.h"

#include <cctype>
#include <stdexcept>
#include <utility>

#include "engine/core/Journal.h"

namespace Vuderaz {
namespace {

class Silence : public Logging::ILogger {
public:
    // There are no fields to add to, so the shared instance serves again.
    std::shared_ptr<const ILogger> WithFields(const Engine::Json&) const override {
        return Logging::NullLogger();
    }

protected:
    void Write(Logging::LogLevel, const Engine::Exception&, std::string_view,
               std::span<const Engine::FormatArgument>) const override {}
};

// A text that doesn't fit its objects is still worth reading.
std::string Filled(std::string text, std::span<const Engine::FormatArgument> objects) {
    if (objects.empty()) return text;
    try {
        return Engine::FormatList(text, objects);
    } catch (const Engine::FormatError&) {
        return text;
    }
}

}  // namespace

std::shared_ptr<const Logging::ILogger> Logging::NullLogger() {
    static const auto silence = std::make_shared<const Silence>();
    return silence;
}

namespace DezoLogger {

// Counts places, not names: "{a} and {a}" becomes "{0} and {1}", so each needs its own object.
// "{}" and "{a:b}" stay as they are.
std::string Sanitize(std::string_view text) {
    std::string clean;
    int next = 0;
    for (std::size_t at = 0; at < text.size(); ++at) {
        clean += text[at];
        if (text[at] != '{') continue;
        std::size_t end = at + 1;
        while (end < text.size() && (std::isalnum(static_cast<unsigned char>(text[end])) || text[end] == '_'))
            ++end;
        if (end == at + 1 || end == text.size() || text[end] != '}') continue;
        clean += std::to_string(next++);
        // Skips the name; the loop's own step then lands on the closing brace, which is copied
        // next.
        at = end - 1;
    }
    return clean;
}

// The parameter has been moved from by the time the JSON is written, hence this->fields.
DezoLogger::DezoLogger(Engine::Json fields)
    : fields(std::move(fields)),
      serializedFields(Engine::WriteJson(this->fields)) {}

std::shared_ptr<const Logging::ILogger> DezoLogger::WithFields(const Engine::Json& added) const {
    // A logger made without fields holds null, which is treated as an empty object.
    Engine::Json all = fields.is_null() ? Engine::Json::object() : fields;
    for (const auto& [key, value] : added.items()) {
        if (all.contains(key)) throw std::invalid_argument("There is a field " + key + " already");
        all[key] = value;
    }
    return std::make_shared<DezoLogger>(std::move(all));
}

void DezoLogger::Write(Logging::LogLevel level, const Engine::Exception& cause, std::string_view message,
                       std::span<const Engine::FormatArgument> objects) const {
    // Tested first, so a suppressed message costs no formatting.
    if (level < logLevel) return;
    std::string text = Filled(Sanitize(message), objects);
    text += cause ? ". Exception: " + Engine::Describe(cause) + "\n Fields " : "\n Fields: ";
    text += serializedFields;
    if (level >= Logging::LogLevel::Error) {
        Engine::LogError(std::move(text));
    } else if (level == Logging::LogLevel::Warning) {
        Engine::LogWarning(std::move(text));
    } else {
        Engine::Log(std::move(text));
    }
}

}  // namespace DezoLogger
}  // namespace Vuderaz
