#pragma once

#include <curl/curl.h>

#include <array>
#include <cstddef>
#include <fstream>
#include <memory>
#include <string>
#include <string_view>

#include "engine/web/NetworkThread.h"

namespace Engine {

// One request as libcurl carries it out, from the first connection through all redirects to the last byte.
class CurlTransfer {
public:
    explicit CurlTransfer(std::shared_ptr<NetworkJob> job);
    ~CurlTransfer();
    CurlTransfer(const CurlTransfer&) = delete;
    CurlTransfer& operator=(const CurlTransfer&) = delete;

    CURL* Handle() const { return easy; }
    bool IsAborted() const { return job->aborted; }

    // Once libcurl has ended: true when the answer leads to another address, and it is to begin again there.
    bool GoesOn(CURLcode code);
    // Completes the answer.
    std::shared_ptr<NetworkJob> Finish(CURLcode code);

private:
    void SetUp();
    void SetUpHeaders();
    bool StaysOnThisMachine() const;

    static std::size_t OnHeader(char* line, std::size_t, std::size_t size, void* self);
    static std::size_t OnData(char* bytes, std::size_t, std::size_t size, void* self);
    void TakeHeader(std::string_view line);
    // False when there is no room.
    bool Take(std::string_view bytes);
    bool GoesToFile() const;
    std::filesystem::path FilePath() const;
    bool OpenFile();
    void CloseFile();
    int Status() const;

    std::shared_ptr<NetworkJob> job;
    CURL* easy;
    curl_slist* headers = nullptr;
    curl_slist* routes = nullptr;
    std::array<char, CURL_ERROR_SIZE> errorText{};
    std::string statusLine;
    std::ofstream file;
    std::string problem;  // of ours, when taking the answer failed
    int redirects = 0;
    long spent = 0;  // milliseconds, on earlier addresses
};

}  // namespace Engine
