#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/TolerantList.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform {

class PlatformIdentification;
class PlatformPlayer;

namespace CloudSave {

// Why a document couldn't be fetched or published.
class CloudSaveError : public ServiceError {
public:
    using ServiceError::ServiceError;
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
// Players write theirs themselves.
template <class T>
using PublicDocuments = Engine::TolerantList<PublicDocument<T>>;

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
    using Publishing = Engine::Task<Result<PublishDocumentResponse>>;

    CloudSaveClient(IPlatformNetworking& networking, const PlatformIdentification& identification);

    template <class T>
    Engine::Task<Result<Document<T>>> FetchDocument(std::string documentId) const {
        return Mapped(
            service.Ask<DocumentAnswer<T>>({"GET /documents/*", {std::move(documentId)}, {}, OwnQuery()}),
            &DocumentAnswer<T>::document);
    }
    // Of several versions the newest stays.
    template <class T>
    Publishing PublishDocument(const std::string& documentId, const T& document) const {
        return Publish("POST /documents/*", documentId, Engine::DataWriter().Write(document));
    }

    // Of these accounts, those that have published it, and something that can be read as such.
    template <class T>
    Engine::Task<Result<PublicDocuments<T>>> FetchPublicDocuments(
        std::string documentId, const std::vector<std::string>& accountIds) const {
        return Mapped(
            service.Ask<PublicDocumentsAnswer<T>>(
                {"POST /get-public-documents/*", {std::move(documentId)}, FetchPublicBody(accountIds)}),
            &PublicDocumentsAnswer<T>::documents);
    }
    template <class T>
    Publishing PublishPublicDocument(const std::string& documentId, const T& document) const {
        return Publish("POST /public-documents/*", documentId, Engine::DataWriter().Write(document));
    }

private:
    template <class T>
    struct DocumentAnswer {
        Document<T> document;
        static auto Fields() { return Engine::Members<&DocumentAnswer::document>(); }
    };
    template <class T>
    struct PublicDocumentsAnswer {
        PublicDocuments<T> documents;
        static auto Fields() { return Engine::Members<&PublicDocumentsAnswer::documents>(); }
    };

    struct Versions {
        ServiceRequest newest;
        int underWay = 0;
        bool mayOvertake = false;  // as several were at once
    };
    Publishing Publish(std::string_view route, const std::string& documentId, Engine::Json document) const;
    static Publishing Send(ServiceClient service, const PlatformPlayer& player,
                           std::shared_ptr<Versions> versions);

    TextMap OwnQuery() const;
    std::string PublishBody(Engine::Json document) const;
    std::string FetchPublicBody(const std::vector<std::string>& accountIds) const;

    ServiceClient service;
    const PlatformIdentification& identification;
    mutable std::map<std::string, std::shared_ptr<Versions>> documents;  // by player, kind and name
};

}  // namespace CloudSave
}  // namespace Vuderaz::Platform
