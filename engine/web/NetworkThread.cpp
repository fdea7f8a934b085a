#include "engine/web/NetworkThread.h"

#include <csignal>

#include "engine/web/CurlTransfer.h"

namespace Engine {

NetworkThread::NetworkThread(Report report) : report(std::move(report)), thread([this] { Run(); }) {}

NetworkThread::~NetworkThread() {
    closing = true;
    Wake();
    thread.join();
    // Nobody wakes it any more.
    curl_multi_cleanup(multi);
    curl_global_cleanup();
}

void NetworkThread::Start(std::shared_ptr<NetworkJob> job) {
    {
        std::lock_guard lock(mutex);
        arrived.push_back(std::move(job));
    }
    Wake();
}

void NetworkThread::Wake() {
    if (CURLM* handle = multi) curl_multi_wakeup(handle);
}

void NetworkThread::Run() {
    // A peer that hangs up while we write must end the request, not the game.
    sigset_t hangUp;
    sigemptyset(&hangUp);
    sigaddset(&hangUp, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &hangUp, nullptr);

    // Takes a while, so that it is done here and not where the first request is sent.
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
    while (!closing) {
        BeginArrived();
        EndAborted();
        int running = 0;
        curl_multi_perform(multi, &running);
        EndDone();
        curl_multi_poll(multi, nullptr, 0, 60'000, nullptr);
    }
    for (const auto& [easy, transfer] : transfers) curl_multi_remove_handle(multi, easy);
    transfers.clear();
}

void NetworkThread::BeginArrived() {
    std::vector<std::shared_ptr<NetworkJob>> jobs;
    {
        std::lock_guard lock(mutex);
        std::swap(jobs, arrived);
    }
    for (std::shared_ptr<NetworkJob>& job : jobs) {
        auto transfer = std::make_unique<CurlTransfer>(std::move(job));
        CURL* easy = transfer->Handle();
        transfers.emplace(easy, std::move(transfer));
        curl_multi_add_handle(multi, easy);
    }
}

void NetworkThread::EndAborted() {
    std::vector<CURL*> unwanted;
    for (const auto& [easy, transfer] : transfers) {
        if (transfer->IsAborted()) unwanted.push_back(easy);
    }
    for (CURL* easy : unwanted) End(easy, CURLE_ABORTED_BY_CALLBACK);
}

void NetworkThread::EndDone() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
        if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
    }
}

void NetworkThread::End(CURL* easy, CURLcode code) {
    curl_multi_remove_handle(multi, easy);
    const auto place = transfers.find(easy);
    if (place->second->GoesOn(code)) {
        curl_multi_add_handle(multi, easy);
        return;
    }
    const std::unique_ptr<CurlTransfer> transfer = std::move(place->second);
    transfers.erase(place);
    const std::shared_ptr<NetworkJob> job = transfer->Finish(code);
    // Told first, so that whoever waited for it finds the answer in the next frame.
    report(job);
    job->done = true;
    job->done.notify_all();
}

}  // namespace Engine
