#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// The headers of a request or an answer, by names that mean the same in small and large letters.
class WebHeaders {
public:
    // Takes the place of an earlier one of this name. Throws std::invalid_argument for one without value, or
    // with a line break, behind which a peer could hide a header of its own.
    void Set(std::string_view name, std::string_view value);
    // The same for what came from a peer: false for a header that makes no sense.
    bool TrySet(std::string_view name, std::string_view value);
    void Clear() { entries.clear(); }

    std::optional<std::string> Find(std::string_view name) const;
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    std::vector<std::pair<std::string, std::string>> entries;
};

// Where an answer goes that is too large for the memory, or wanted on the disk.
struct WebFile {
    std::filesystem::path path;
    // Keeps what arrives even when the end doesn't, and adds to it what a request for a range brings.
    // Otherwise the file is there only once it is whole.
    bool resumes = false;
};

// What to ask of an address: http://, https:// or file://.
struct WebRequest {
    std::string url;
    std::string method = "GET";
    WebHeaders headers;
    std::string body;
    std::optional<WebFile> file;
    // For the whole of it; 0 for as long as it takes.
    std::chrono::seconds timeout{0};
};

enum class WebResult {
    InProgress,
    Success,
    ConnectionError,     // nobody answered, or not to the end
    ProtocolError,       // the answer says that it didn't work
    DataProcessingError  // the answer was more than the memory or the disk could take
};

struct WebAnswer {
    WebResult result = WebResult::InProgress;
    // Of HTTP, 0 when nobody answered. A local file answers with 200, and with 404 when it is missing.
    int status = 0;
    // What went wrong, in words that name neither the address's query nor anything that was sent.
    std::string error;
    WebHeaders headers;
    // The bytes, unless they went to a file. An answer that something went wrong never goes there.
    std::string data;

    bool IsSuccess() const { return result == WebResult::Success; }
    bool IsTimeout() const { return error == timeoutError; }
    bool IsAborted() const { return error == abortError; }

    static constexpr std::string_view timeoutError = "Request timeout";
    static constexpr std::string_view abortError = "Request aborted";
};

}  // namespace Engine
