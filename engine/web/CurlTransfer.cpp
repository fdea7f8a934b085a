#include "engine/web/CurlTransfer.h"

#include <algorithm>
#include <charconv>
#include <system_error>

#include "engine/web/AnyTime.h"

namespace Engine {
namespace {

namespace fs = std::filesystem;

// An answer larger than this belongs into a file.
constexpr std::size_t largestInMemory = 64 << 20;
constexpr int mostRedirects = 10;

// Addresses as people write them hold blanks and letters that can't travel.
std::string Escaped(std::string_view url) {
    constexpr char digits[] = "0123456789ABCDEF";
    std::string text;
    for (const unsigned char letter : url) {
        if (letter > ' ' && letter < 0x7f) {
            text += static_cast<char>(letter);
        } else {
            text += {'%', digits[letter >> 4], digits[letter & 15]};
        }
    }
    return text;
}

// Who is asked: the part of an address that decides whom we trust with what.
struct Origin {
    std::string scheme, host, port;

    explicit Origin(const std::string& url) {
        const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
        if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) return;
        const auto part = [&](CURLUPart which) {
            char* text = nullptr;
            if (curl_url_get(parts.get(), which, &text, CURLU_DEFAULT_PORT) != CURLUE_OK)
                return std::string();
            const std::unique_ptr<char, decltype(&curl_free)> owner(text, curl_free);
            return std::string(text);
        };
        scheme = part(CURLUPART_SCHEME);
        host = part(CURLUPART_HOST);
        port = part(CURLUPART_PORT);
    }
    friend bool operator==(const Origin&, const Origin&) = default;
};

std::string_view Trimmed(std::string_view text) {
    const std::size_t from = std::min(text.find_first_not_of(" \t\r\n"), text.size());
    return text.substr(from, text.find_last_not_of(" \t\r\n") + 1 - from);
}

}  // namespace

CurlTransfer::CurlTransfer(std::shared_ptr<NetworkJob> job) : job(std::move(job)), easy(curl_easy_init()) {
    this->job->request.url = Escaped(this->job->request.url);
    for (const std::string& route : this->job->routes) routes = curl_slist_append(routes, route.c_str());
    SetUp();
}

CurlTransfer::~CurlTransfer() {
    curl_easy_cleanup(easy);
    curl_slist_free_all(headers);
    curl_slist_free_all(routes);
}

void CurlTransfer::SetUp() {
    const WebRequest& request = job->request;
    curl_easy_reset(easy);
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, redirects == 0 ? "http,https,file" : "http,https");
    set(CURLOPT_USERAGENT, "loopride");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_SSLVERSION, static_cast<long>(CURL_SSLVERSION_TLSv1_2));
    if (!job->authority.empty()) set(CURLOPT_CAINFO, job->authority.c_str());
    if (request.timeout.count() > 0) {
        set(CURLOPT_TIMEOUT_MS, std::max(1L, static_cast<long>(request.timeout.count() * 1000) - spent));
    }

    if (!request.body.empty()) {
        set(CURLOPT_POSTFIELDS, request.body.c_str());
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
    } else if (request.method == "HEAD") {
        set(CURLOPT_NOBODY, 1L);
    } else if (request.method != "GET") {
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDSIZE, 0L);
    }
    set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    SetUpHeaders();
    set(CURLOPT_HTTPHEADER, headers);
    set(CURLOPT_CONNECT_TO, routes);
    if (StaysOnThisMachine()) {
        set(CURLOPT_NOPROXY, "*");
        TrustAtAnyTime(easy);
    }

    set(CURLOPT_ERRORBUFFER, errorText.data());
    set(CURLOPT_HEADERFUNCTION, &OnHeader);
    set(CURLOPT_HEADERDATA, static_cast<void*>(this));
    set(CURLOPT_WRITEFUNCTION, &OnData);
    set(CURLOPT_WRITEDATA, static_cast<void*>(this));
}

// A proxy, which others may need, wouldn't find the way here.
bool CurlTransfer::StaysOnThisMachine() const {
    const std::string host = Origin(job->request.url).host;
    // Anybody may call a server of theirs "127.example".
    const bool isAddress = host.find_first_not_of("0123456789.") == host.npos;
    return host == "localhost" || host == "[::1]" || (isAddress && host.starts_with("127.")) ||
           std::ranges::any_of(job->routes,
                               [&](const std::string& route) { return route.starts_with(host + "::"); });
}

void CurlTransfer::SetUpHeaders() {
    curl_slist_free_all(std::exchange(headers, nullptr));
    const auto add = [this](const std::string& line) { headers = curl_slist_append(headers, line.c_str()); };
    // libcurl has two of its own that help nobody here; a name without value keeps it from sending them.
    add("Expect:");
    if (!job->request.headers.Find("Content-Type")) add("Content-Type:");
    for (const auto& [name, value] : job->request.headers) add(name + ": " + value);
}

bool CurlTransfer::GoesOn(CURLcode code) {
    const int status = Status();
    const bool leadsOn = status == 301 || status == 302 || status == 303 || status == 307 || status == 308;
    char* found = nullptr;
    curl_easy_getinfo(easy, CURLINFO_REDIRECT_URL, &found);
    if (code != CURLE_OK || job->aborted || !leadsOn || !found || ++redirects > mostRedirects) return false;

    WebRequest& request = job->request;
    const std::string next = found;
    const Origin here(request.url), there(next);
    // What was protected stays so.
    if (there.scheme != "https" && there.scheme != here.scheme) return false;
    if (status == 303 || (status < 303 && request.method == "POST")) {
        request.method = "GET";
        request.body.clear();
    }
    if (there != here) {
        // Headers and body may hold a proof of who the player is, which is nobody else's business.
        if (!request.body.empty()) return false;
        request.headers.Clear();
    }
    request.url = next;
    curl_off_t microseconds = 0;
    curl_easy_getinfo(easy, CURLINFO_TOTAL_TIME_T, &microseconds);
    spent += static_cast<long>(microseconds / 1000);
    job->answer = {};
    SetUp();
    return true;
}

int CurlTransfer::Status() const {
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    return static_cast<int>(status);
}

std::size_t CurlTransfer::OnHeader(char* line, std::size_t, std::size_t size, void* self) {
    static_cast<CurlTransfer*>(self)->TakeHeader({line, size});
    return size;
}

std::size_t CurlTransfer::OnData(char* bytes, std::size_t, std::size_t size, void* self) {
    return static_cast<CurlTransfer*>(self)->Take({bytes, size}) ? size : CURL_WRITEFUNC_ERROR;
}

void CurlTransfer::TakeHeader(std::string_view line) {
    line = Trimmed(line);
    if (line.starts_with("HTTP/")) {
        statusLine = line;
        job->answer.headers.Clear();
        job->received = 0;
        job->expected = -1;
        return;
    }
    const std::size_t colon = line.find(':');
    if (colon == line.npos) return;
    const std::string_view value = Trimmed(line.substr(colon + 1));
    if (!job->answer.headers.TrySet(line.substr(0, colon), value)) return;
    const std::optional<std::string> length = job->answer.headers.Find("Content-Length");
    std::int64_t expected = -1;
    if (length) std::from_chars(length->data(), length->data() + length->size(), expected);
    job->expected = expected;
}

bool CurlTransfer::Take(std::string_view bytes) {
    job->received += static_cast<std::int64_t>(bytes.size());
    if (GoesToFile()) {
        if (!file.is_open() && !OpenFile()) return false;
        if (file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()))) return true;
        problem = "The disk takes no more";
        return false;
    }
    if (job->answer.data.size() + bytes.size() > largestInMemory) {
        problem = "The answer is too large";
        return false;
    }
    job->answer.data += bytes;
    return true;
}

bool CurlTransfer::GoesToFile() const {
    const int status = Status();
    return job->request.file && (status == 0 || status / 100 == 2);
}

fs::path CurlTransfer::FilePath() const {
    const WebFile& wanted = *job->request.file;
    return wanted.resumes ? wanted.path : fs::path(wanted.path) += ".part";
}

bool CurlTransfer::OpenFile() {
    const fs::path path = FilePath();
    std::error_code missing;
    fs::create_directories(path.parent_path(), missing);
    // A server that knows nothing of ranges sends the whole file once more.
    const bool isRest = job->request.file->resumes && Status() == 206;
    const std::optional<std::string> range = job->answer.headers.Find("Content-Range");
    const std::uintmax_t size = fs::file_size(path, missing);
    if (isRest && range && !range->starts_with("bytes " + std::to_string(missing ? 0 : size) + "-")) {
        problem = "This is another part of the file";
        return false;
    }
    file.open(path, std::ios::binary | (isRest ? std::ios::app : std::ios::trunc));
    if (!file) problem = "The file can't be written";
    return file.is_open();
}

void CurlTransfer::CloseFile() {
    WebAnswer& answer = job->answer;
    const WebFile& wanted = *job->request.file;
    // An empty answer makes an empty file.
    if (answer.IsSuccess() && !file.is_open()) OpenFile();
    if (file.is_open()) file.close();

    std::error_code error;
    if (answer.IsSuccess() && file && !wanted.resumes) fs::rename(FilePath(), wanted.path, error);
    if (answer.IsSuccess() && (!file || error)) {
        answer.result = WebResult::DataProcessingError;
        answer.error = "The disk takes no more";
    }
    if (!answer.IsSuccess() && !wanted.resumes) fs::remove(FilePath(), error);
}

std::shared_ptr<NetworkJob> CurlTransfer::Finish(CURLcode code) {
    WebAnswer& answer = job->answer;
    answer.status = Status();
    const auto end = [&](WebResult result, std::string_view error) {
        answer.result = result;
        answer.error = error;
    };
    const bool isFile = job->request.url.starts_with("file:");
    if (job->aborted) {
        end(WebResult::ConnectionError, WebAnswer::abortError);
    } else if (code == CURLE_OPERATION_TIMEDOUT) {
        end(WebResult::ConnectionError, WebAnswer::timeoutError);
    } else if (!problem.empty()) {
        end(WebResult::DataProcessingError, problem);
    } else if (isFile && code == CURLE_FILE_COULDNT_READ_FILE) {
        answer.status = 404;
        end(WebResult::ProtocolError, "There is no such file");
    } else if (code != CURLE_OK) {
        end(WebResult::ConnectionError, errorText[0] ? errorText.data() : curl_easy_strerror(code));
    } else if (answer.status >= 300 && answer.status != 304) {
        end(WebResult::ProtocolError, statusLine);
    } else {
        end(WebResult::Success, {});
        if (isFile) answer.status = 200;
    }
    if (job->request.file) CloseFile();
    return job;
}

}  // namespace Engine
