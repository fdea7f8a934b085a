/*
 * Holds what is wanted of a download and what its two callbacks are told; DownloadProgress tests a
 * callback before calling it, so either may stay empty.
 */
#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <string>

namespace VUV::Liveops::Network {

struct ProgressInfo {
    bool IsDone = false;
    float PercentCompleted = 0;  // from 0 to 100
};

// DownloadProgress::Finish() tells only the first three.
enum class FailureKind { Http, Network, RequestPaused, FileAlreadyExists, Exception };

struct FailureInfo {
    FailureKind Kind{};
    std::string Message;
    std::int64_t ResponseCode = 0;  // of HTTP, 0 when nobody answered
    std::exception_ptr Exception{};
};

struct DownloadRequest {
    std::string Url;
    std::function<void(const ProgressInfo&)> OnProgress;
    std::function<void(const FailureInfo&)> OnFailure;
    // DownloadProgress treats a negative value as 0.
    float ProgressCallbackInterval = 0.25f;  // in seconds
    bool Overwrite = false;
};

}  // namespace VUV::Liveops::Network
