#include <algorithm>
#include <array>
#include <csignal>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <random>
#include <set>
#include <string>
#include <vector>

// Feeds a fuzz target with its seeds and with what becomes of them by random changes: fuzz-NAME SEEDS ROUNDS.
// The changes are the same on every run, so that a fault found once is found again. Looking for new ones is
// for the "fuzz" preset, whose targets see which code they reach.

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size);

namespace {

namespace fs = std::filesystem;
using Input = std::vector<std::uint8_t>;

constexpr std::size_t longest = 1 << 16;
// Where readers of numbers, texts and structures go wrong.
constexpr std::array<std::uint8_t, 16> telling{0,   1,   0x7F, 0x80, 0xFF, '0', '-', '"',
                                               '{', '}', '[',  ']',  '<',  '>', '&', '\\'};

Input current;

void KeepInput(int signal) {
    std::ofstream("fuzz-fault", std::ios::binary)
        .write(reinterpret_cast<char*>(current.data()), current.size());
    std::cerr << "The input is kept in fuzz-fault\n";
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

class Mutator {
public:
    explicit Mutator(std::vector<Input> seeds) : seeds(std::move(seeds)) {}

    Input Next() {
        Input input = Any(seeds);
        for (std::size_t changes = 1 + Below(4); changes > 0; --changes) Change(input);
        if (input.size() > longest) input.resize(longest);
        return input;
    }

private:
    std::size_t Below(std::size_t limit) { return random() % limit; }
    template <class List>
    const typename List::value_type& Any(const List& list) {
        return list[Below(list.size())];
    }

    void Change(Input& input) {
        const std::size_t at = Below(input.size() + 1);
        const std::size_t length = std::min(input.size() - at, 1 + Below(16));
        const auto from = input.begin() + at;
        switch (Below(6)) {
            case 0:
                if (length > 0) *from ^= 1 << Below(8);
                break;
            case 1:
                if (length > 0) *from = Any(telling);
                break;
            case 2: input.insert(from, Any(telling)); break;
            case 3: input.erase(from, from + length); break;
            case 4: {
                const Input again(from, from + length);
                input.insert(from, again.begin(), again.end());
                break;
            }
            case 5: {
                // The end of another seed takes the place of its own.
                const Input& other = Any(seeds);
                input.resize(at);
                input.insert(input.end(), other.begin() + Below(other.size() + 1), other.end());
                break;
            }
        }
    }

    std::vector<Input> seeds;
    std::mt19937 random{20};
};

Input Read(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

void Try(Input input) {
    current = std::move(input);
    LLVMFuzzerTestOneInput(current.data(), current.size());
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 3) {
        std::cerr << argv[0] << " SEEDS ROUNDS\n";
        return 2;
    }
    std::signal(SIGABRT, KeepInput);
    std::signal(SIGSEGV, KeepInput);
    std::set<fs::path> files;
    for (const auto& file : fs::directory_iterator(argv[1])) files.insert(file.path());
    std::vector<Input> seeds{{}};
    for (const fs::path& file : files) seeds.push_back(Read(file));
    for (const Input& seed : seeds) Try(seed);
    Mutator mutator(seeds);
    const int rounds = std::stoi(argv[2]);
    for (int i = 0; i < rounds; ++i) Try(mutator.Next());
    return 0;
}
