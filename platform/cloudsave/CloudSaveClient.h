#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <vector>

#include "platform/core/Results.h"
#include "platform/core/networking/IPlatformNetworking.h"

namespace Vuderaz::Platform {

class PlatformIdentification;

namespace CloudSave {

// Why a document couldn't be fetched or published. The code is the status of the answer.
class CloudSaveError : public std::runtime_error {
public:
    CloudSaveError(int code, const std::string& message) : std::runtime_error(message), code(code) {}

    int code;
};

template <class T>
struct Document {
    std::string documentId;
    std::int64_t timestampMilli = 0;
    T data{};

    static auto Fields() {
        return Engine::Members<&Document::documentId, &Document::timestampMilli, &Document::data>();
    }
};

template <class T>
struct PublicDocument {
    std::string accountId;
    T data{};

    static auto Fields() { return Engine::Members<&PublicDocument::accountId, &PublicDocument::data>(); }
};

struct PublishDocumentResponse {
    std::string documentId;
    std::int64_t timestampMilli = 0;

    static auto Fields() {
        return Engine::Members<&PublishDocumentResponse::documentId,
                               &PublishDocumentResponse::timestampMilli>();
    }
};

// Keeps documents of the player's on the platform's servers: any record, found by a name that the caller
// chooses. Private ones are read by this player alone, public ones by everybody who knows their account.
class CloudSaveClient {
public:
    CloudSaveClient(IPlatformNetworking& networking, const PlatformIdentification& identification)
        : networking(networking),
          identification(identification) {}

    template <class T>
    Engine::Task<Result<Document<T>>> FetchDocument(std::string documentId) const;
    template <class T>
    Engine::Task<Result<PublishDocumentResponse>> PublishDocument(std::string documentId, T document) const {
        return Ask<PublishDocumentResponse>(PublishRequest("documents", documentId, AsJson(document)));
    }

    // Of these accounts, those that have published it.
    template <class T>
    Engine::Task<Result<std::vector<PublicDocument<T>>>> FetchPublicDocuments(
        std::string documentId, std::vector<std::string> accountIds) const;
    template <class T>
    Engine::Task<Result<PublishDocumentResponse>> PublishPublicDocument(std::string documentId,
                                                                        T document) const {
        return Ask<PublishDocumentResponse>(PublishRequest("public-documents", documentId, AsJson(document)));
    }

private:
    template <class T>
    struct DocumentAnswer {
        Document<T> document;
        static auto Fields() { return Engine::Members<&DocumentAnswer::document>(); }
    };
    template <class T>
    struct PublicDocumentsAnswer {
        std::vector<PublicDocument<T>> documents;
        static auto Fields() { return Engine::Members<&PublicDocumentsAnswer::documents>(); }
    };

    template <class T>
    static Engine::Json AsJson(const T& document) {
        return Engine::DataWriter().Write(document);
    }
    PlatformRequest FetchRequest(const std::string& documentId) const;
    PlatformRequest FetchPublicRequest(const std::string& documentId,
                                       const std::vector<std::string>& accountIds) const;
    PlatformRequest PublishRequest(const std::string& kind, const std::string& documentId,
                                   Engine::Json document) const;

    template <class Answer>
    Engine::Task<Result<Answer>> Ask(PlatformRequest request) const {
        const Engine::Task<PlatformNetworkResponse<Answer>> asking =
            networking.SendRequest<Answer>(std::move(request));
        PlatformNetworkResponse<Answer> response = co_await asking;
        if (response.error)
            co_return Engine::MakeError<CloudSaveError>(response.statusCode, ErrorText(response));
        if (response.deserializationException) co_return response.deserializationException;
        co_return std::move(response.data);
    }

    IPlatformNetworking& networking;
    const PlatformIdentification& identification;
};

template <class T>
Engine::Task<Result<Document<T>>> CloudSaveClient::FetchDocument(std::string documentId) const {
    const Engine::Task<Result<DocumentAnswer<T>>> asking = Ask<DocumentAnswer<T>>(FetchRequest(documentId));
    Result<DocumentAnswer<T>> answer = co_await asking;
    if (!answer) co_return answer.error();
    co_return std::move(answer->document);
}

template <class T>
Engine::Task<Result<std::vector<PublicDocument<T>>>> CloudSaveClient::FetchPublicDocuments(
    std::string documentId, std::vector<std::string> accountIds) const {
    const Engine::Task<Result<PublicDocumentsAnswer<T>>> asking =
        Ask<PublicDocumentsAnswer<T>>(FetchPublicRequest(documentId, accountIds));
    Result<PublicDocumentsAnswer<T>> answer = co_await asking;
    if (!answer) co_return answer.error();
    co_return std::move(answer->documents);
}

}  // namespace CloudSave
}  // namespace Vuderaz::Platform
