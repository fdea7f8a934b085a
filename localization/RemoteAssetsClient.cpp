#include "localization/RemoteAssetsClient.h"

#include "engine/core/Format.h"
#include "engine/data/ReadData.h"
#include "engine/web/Web.h"

namespace Vuderaz::Localization {
namespace {

using Engine::MakeError;
using Engine::Result;
using Engine::Task;
using Engine::WebAnswer;

// What the server says about a language's newest file.
struct LocalizationInfo {
    static auto Fields() {
        return Engine::Members<&LocalizationInfo::url, &LocalizationInfo::language,
                               &LocalizationInfo::version, &LocalizationInfo::assetSize,
                               &LocalizationInfo::metadata>();
    }

    std::string url, language;
    std::int64_t version = 0, assetSize = 0;
    Engine::OrderedMap<std::string, std::string> metadata;
};

Result<LocalizationInfo> ReadInfo(const std::string& json) {
    try {
        return Engine::ReadAs<LocalizationInfo>(Engine::ParseJson(json));
    } catch (const Engine::DataError&) {
        return Engine::CaughtException();
    }
}

Task<Result<std::string>> Fetch(std::string url, std::chrono::seconds timeout) {
    const Task<WebAnswer> answering =
        Engine::Web::Current().Send({.url = std::move(url), .timeout = timeout}).Answer();
    const WebAnswer answer = co_await answering;
    if (!answer.IsSuccess()) co_return MakeError(answer.error);
    co_return answer.data;
}

}  // namespace

Task<Result<std::string>> RemoteAssetsClient::DownloadNewer(RemoteAssetsClient client, std::string languageId,
                                                            TextsVersion known) {
    const Task<Result<std::string>> asking =
        Fetch(Engine::Format(
                  "{0}/api/url/localization?language={1}&platform=android&buildNumber={2}&projectName={3}",
                  client.apiUrl, languageId, client.buildNumber, client.projectName),
              client.requestTimeout);
    const Result<std::string> answer = co_await asking;
    if (!answer) co_return answer.error();
    const Result<LocalizationInfo> info = ReadInfo(*answer);
    if (!info) co_return info.error();

    const std::string* versionText = info->metadata.Find(std::string(LanguageData::versionKey));
    const std::optional<TextsVersion> version = ParseTextsVersion(versionText ? *versionText : "");
    if (!version) co_return MakeError("The newest texts have no version");
    if (*version <= known) co_return std::string();
    if (info->language != languageId) co_return MakeError("The newest texts are in another language");
    if (!info->url.starts_with("https://")) co_return MakeError("The newest texts lie at no safe address");

    const Task<Result<std::string>> fetching = Fetch(info->url, client.requestTimeout);
    co_return co_await fetching;
}

}  // namespace Vuderaz::Localization
