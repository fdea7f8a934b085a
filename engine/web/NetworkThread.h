#pragma once

#include <curl/curl.h>

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/web/WebRequest.h"

namespace Engine {

class CurlTransfer;

// A request on its way. The counts may be read meanwhile; the answer is complete, and stays as it is, once
// `done` is true.
struct NetworkJob {
    virtual ~NetworkJob() = default;

    WebRequest request;
    // A file with certificates that count as well as the machine's own.
    std::filesystem::path authority;
    // As libcurl has them: "name::address:port".
    std::vector<std::string> routes;

    std::atomic<std::int64_t> received = 0, expected = -1;
    std::atomic<bool> aborted = false, done = false;
    WebAnswer answer;
};

// Carries out requests, all at the same time, on one thread.
class NetworkThread {
public:
    using Report = std::function<void(std::shared_ptr<NetworkJob>)>;

    // The report is called on the new thread, once for each job that is done.
    explicit NetworkThread(Report report);
    // Ends what is under way without a report.
    ~NetworkThread();

    void Start(std::shared_ptr<NetworkJob> job);
    // Looks at once for what was started or aborted.
    void Wake();

private:
    void Run();
    void BeginArrived();
    void EndAborted();
    void EndDone();
    void End(CURL* easy, CURLcode code);

    Report report;
    std::map<CURL*, std::unique_ptr<CurlTransfer>> transfers;
    std::mutex mutex;
    std::vector<std::shared_ptr<NetworkJob>> arrived;
    std::atomic<CURLM*> multi = nullptr;
    std::atomic<bool> closing = false;
    std::thread thread;
};

}  // namespace Engine
