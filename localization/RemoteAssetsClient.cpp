/*
 * Asks the server which texts of a language are newest, and fetches and keeps them when they are
 * wanted. The description comes first and is checked for its address, its version and the caller's
 * consent before the larger file is requested. Texts and description are stored as a pair, and the
 * version in that description decides the next time whether there is anything new.
 */
#include "localization/RemoteAssetsClient.h"

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/storage/Files.h"
#include "engine/web/Web.h"
#include "localization/LanguageFiles.h"

namespace Vuderaz::Localization {
namespace {

using Engine::Task;
using Engine::WebAnswer;
using Status = LocalizationStatus;

// Serves both the server's answer and the kept file; bad data is logged and gives none.
std::optional<LocalizationInfo> ReadInfo(const std::string& json) {
    try {
        return Engine::ReadAs<LocalizationInfo>(Engine::ParseJson(json));
    } catch (const Engine::DataError& error) {
        Engine::LogError(std::string("Failed to deserialize Localization Info: ") + error.what());
        return std::nullopt;
    }
}

std::string InfoFile(const std::string& languageId) {
    return "RemoteLocalization/" + languageId + "_meta.json";
}

// The version of the file that was fetched last, as long as it's still there.
std::optional<std::int64_t> KeptVersion(const std::string& languageId) {
    // A description without its texts is worth nothing: it is ignored, and so the texts are
    // fetched again.
    if (!HasNewerLanguage(languageId)) return std::nullopt;
    const std::optional<std::string> json = Engine::Files::Current().Read(InfoFile(languageId));
    const std::optional<LocalizationInfo> info = json ? ReadInfo(*json) : std::nullopt;
    return info ? std::optional(info->version) : std::nullopt;
}

Task<WebAnswer> Fetch(std::string url, std::chrono::seconds timeout) {
    return Engine::Web::Current().Send({.url = std::move(url), .timeout = timeout}).Answer();
}

Status FailureOf(const WebAnswer& answer) {
    constexpr int notFound = 404;
    // A 404 is told apart before the logging, so a language that the server doesn't have leaves no
    // error in the journal.
    if (answer.status == notFound) return Status::NotFound;
    Engine::LogError(Engine::Format("Failed to get Localization Info from server ({0}): {1}", answer.status,
                                    answer.error));
    // Status 0 is reported as NetworkError, any other as ServerError.
    return answer.status ? Status::ServerError : Status::NetworkError;
}

// The texts go first, and the description is written only if that worked. The other way round, a
// failed write could leave a new version number beside old texts, and the next check would end as
// Latest.
Engine::Result<> Keep(const LocalizationInfo& info, const std::string& texts) {
    const Engine::Result<> kept = KeepNewerLanguage(info.language, texts);
    if (!kept) return kept;
    return Engine::Files::Current().Write(InfoFile(info.language), Engine::DataWriter().Write(info).dump(2));
}

}  // namespace

// The parameters are taken by value because the coroutine still uses them after its waits, when a
// caller's own might be gone. With version 7 kept, an offer of 7 ends as Latest, while 8 goes on
// to onInfo.
Task<Status> RemoteAssetsClient::DownloadLocalizationFile(RemoteAssetsClient client, std::string languageId,
                                                          OnInfo onInfo) {
    const Task<WebAnswer> asking =
        Fetch(Engine::Format(
                  "{0}/api/url/localization?language={1}&platform=android&buildNumber={2}&projectName={3}",
                  client.apiUrl, languageId, client.buildNumber, client.projectName),
              client.requestTimeout);
    const WebAnswer answer = co_await asking;
    if (!answer.IsSuccess()) co_return FailureOf(answer);
    const std::optional<LocalizationInfo> info = ReadInfo(answer.data);
    if (!info) co_return Status::ServerError;
    if (!info->url.starts_with("https://")) {
        Engine::LogError("The newest texts lie at no safe address");
        co_return Status::ServerError;
    }
    // The first may have the number 0.
    if (const auto kept = KeptVersion(languageId); kept && info->version <= *kept) co_return Status::Latest;
    // Without a callback the file is fetched unasked.
    if (onInfo && !onInfo(*info)) co_return Status::UserCancel;

    const WebAnswer file = co_await Fetch(info->url, client.requestTimeout);
    // A failed fetch and a failed write become the same kind of error, so both end in the branch
    // below.
    const Engine::Result<> kept =
        file.IsSuccess() ? Keep(*info, file.data) : Engine::Result<>(Engine::MakeError(file.error));
    if (!kept) {
        Engine::Log("Newer texts are left out: " + Engine::Describe(kept.error()));
        co_return Status::DownloadS3Error;
    }
    co_return info->language == languageId ? Status::SameLanguageDownloaded
                                           : Status::DifferentLanguageDownloaded;
}

}  // namespace Vuderaz::Localization
