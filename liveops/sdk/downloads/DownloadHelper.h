#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/web/WebTransfer.h"

namespace VUV::Liveops::Network {

class FileAlreadyExistsException : public std::runtime_error {
public:
    FileAlreadyExistsException(const std::string& message, std::string path)
        : std::runtime_error(message),
          Path(std::move(path)) {}

    const std::string Path;
};

// A file under way, and how much of it an earlier try had brought.
struct Download {
    Engine::WebTransfer transfer;
    std::uint64_t earlierBytes = 0;

    // From 0 to 100.
    float PercentCompleted() const;
    // Whether it failed because what was there is no beginning of the file. It is gone, so that another try
    // brings the whole.
    bool BeginsAnew(const Engine::WebAnswer& answer) const {
        return earlierBytes != 0 && IsNoBeginning(answer) && !answer.IsSuccess();
    }
    // The server has changed it since, or has less of it.
    static bool IsNoBeginning(const Engine::WebAnswer& answer) {
        return answer.status == 412 || answer.status == 416;
    }
};

// Brings a file by its address, one request at a time: DownloadManager sees to that. One that was cut off
// goes on where it ended, in whichever run.
class DownloadHelper {
public:
    using Handler = std::function<void(const Engine::WebAnswer&)>;

    // Throws FileAlreadyExistsException for what is there as a whole, unless it is to be replaced, and
    // std::invalid_argument for an address that names no file.
    static Download DownloadToDisk(const std::string& url, bool overwrite = false, Handler whenDone = {});

    // In a folder of its own: an address doesn't choose which of the player's files it replaces.
    static std::filesystem::path GetPathForUrl(std::string_view url);
};

}  // namespace VUV::Liveops::Network
