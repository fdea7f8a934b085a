#include "engine/core/CrashReport.h"

#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <csignal>
#include <string>

namespace Engine {
namespace {

// A game left running must not fill the disk.
constexpr off_t longestReport = 2 << 20;

constexpr std::array deadly{SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL};
std::array<struct sigaction, deadly.size()> before;
std::atomic<int> report = -1;

void Append(std::string_view line) {
    // There is nobody left to tell that the disk is full.
    [[maybe_unused]] const auto written = ::write(report, line.data(), line.size());
}

// May do no more than write: whatever else the game has may be broken.
void TellSignal(int signal) {
    char line[] = "died by signal 00\n";
    line[sizeof(line) - 4] = static_cast<char>('0' + signal / 10);
    line[sizeof(line) - 3] = static_cast<char>('0' + signal % 10);
    Append({line, sizeof(line) - 1});
    for (std::size_t i = 0; i < deadly.size(); ++i) sigaction(deadly[i], &before[i], nullptr);
    // Once this returns, the game dies as it would have.
    raise(signal);
}

}  // namespace

CrashReport::CrashReport(const std::filesystem::path& file) {
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);
    std::filesystem::rename(file, file.string() + ".last", ignored);
    report = ::open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_APPEND | O_CLOEXEC, 0600);
    struct sigaction action {};
    action.sa_handler = TellSignal;
    for (std::size_t i = 0; i < deadly.size(); ++i) sigaction(deadly[i], &action, &before[i]);
}

CrashReport::~CrashReport() {
    for (std::size_t i = 0; i < deadly.size(); ++i) sigaction(deadly[i], &before[i], nullptr);
    Write("end", "as it should");
    if (const int file = report.exchange(-1); file >= 0) ::close(file);
}

void CrashReport::Write(std::string_view kind, std::string_view text) {
    if (report < 0 || ::lseek(report, 0, SEEK_END) > longestReport) return;
    Append(std::string(kind) + ": " + std::string(text) + '\n');
}

}  // namespace Engine
