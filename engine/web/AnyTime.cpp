#include "engine/web/AnyTime.h"

#include <openssl/ssl.h>

namespace Engine {

void TrustAtAnyTime(CURL* connection) {
    const curl_ssl_ctx_callback setUp = [](CURL*, void* context, void*) {
        X509_VERIFY_PARAM* const checks = SSL_CTX_get0_param(static_cast<SSL_CTX*>(context));
        X509_VERIFY_PARAM_set_flags(checks, X509_V_FLAG_NO_CHECK_TIME);
        return CURLE_OK;
    };
    curl_easy_setopt(connection, CURLOPT_SSL_CTX_FUNCTION, setUp);
}

}  // namespace Engine
