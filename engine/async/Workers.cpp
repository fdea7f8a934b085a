#include "engine/async/Workers.h"

#include <poll.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <new>
#include <stdexcept>
#include <thread>
#include <vector>

namespace Engine {
namespace {

// Goes before each answer.
struct Heading {
    int job;
    std::size_t length;
};

bool WriteAll(int pipe, const void* data, std::size_t length) {
    for (const char* at = static_cast<const char*>(data); length > 0;) {
        const ssize_t written = write(pipe, at, length);
        if (written <= 0) return false;
        at += written;
        length -= static_cast<std::size_t>(written);
    }
    return true;
}

bool ReadAll(int pipe, void* data, std::size_t length) {
    for (char* at = static_cast<char*>(data); length > 0;) {
        const ssize_t got = read(pipe, at, length);
        if (got <= 0) return false;
        at += got;
        length -= static_cast<std::size_t>(got);
    }
    return true;
}

// The number of the next job, seen by all workers.
class SharedCounter {
public:
    SharedCounter()
        : memory(mmap(nullptr, sizeof(Number), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) {
        if (memory == MAP_FAILED) throw std::runtime_error("Workers can't share what is to be done");
        number = new (memory) Number(0);
    }
    ~SharedCounter() { munmap(memory, sizeof(Number)); }
    SharedCounter(const SharedCounter&) = delete;
    SharedCounter& operator=(const SharedCounter&) = delete;

    int Take() { return (*number)++; }

private:
    using Number = std::atomic<int>;
    void* memory;
    Number* number;
};

[[noreturn]] void Work(int jobs, SharedCounter& next, int answers,
                       const std::function<Workers::Job()>& begin) {
    try {
        const Workers::Job work = begin();
        for (int job = next.Take(); job < jobs; job = next.Take()) {
            const std::string answer = work(job);
            const Heading heading{job, answer.size()};
            if (!WriteAll(answers, &heading, sizeof heading) ||
                !WriteAll(answers, answer.data(), answer.size()))
                break;
        }
        std::_Exit(0);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        std::_Exit(1);
    }
}

}  // namespace

int Workers::Usual() { return std::max(1, static_cast<int>(std::thread::hardware_concurrency())); }

void Workers::Run(int jobs, int count, const std::function<Job()>& begin,
                  const std::function<void(int, const std::optional<std::string>&)>& whenDone) {
    SharedCounter next;
    std::vector<pollfd> answers;
    std::vector<pid_t> children;
    for (int worker = 0; worker < std::min(count, jobs); ++worker) {
        int ends[2];
        if (pipe(ends) != 0) break;
        const pid_t child = fork();
        if (child == 0) {
            close(ends[0]);
            Work(jobs, next, ends[1], begin);
        }
        close(ends[1]);
        if (child < 0) {
            close(ends[0]);
            break;
        }
        children.push_back(child);
        answers.push_back({ends[0], POLLIN, 0});
    }
    if (children.empty() && jobs > 0) throw std::runtime_error("No worker could begin");

    std::vector<bool> isDone(jobs);
    const auto takeAnswer = [&](int pipe) {
        Heading heading{};
        if (!ReadAll(pipe, &heading, sizeof heading)) return false;
        std::string text(heading.length, '\0');
        if (!ReadAll(pipe, text.data(), text.size())) return false;
        isDone[heading.job] = true;
        whenDone(heading.job, text);
        return true;
    };
    while (!answers.empty()) {
        poll(answers.data(), answers.size(), -1);
        std::erase_if(answers, [&](const pollfd& answer) {
            if (answer.revents == 0 || takeAnswer(answer.fd)) return false;
            close(answer.fd);
            return true;
        });
    }
    for (const pid_t child : children) waitpid(child, nullptr, 0);
    for (int job = 0; job < jobs; ++job) {
        if (!isDone[job]) whenDone(job, std::nullopt);
    }
}

}  // namespace Engine
