/*
 * Walks through the words with one index, which starts behind the program's name and moves when a
 * word is read. Callers try options with Takes and read what belongs to them right after it;
 * whatever doesn't fit ends in Refuse, which never returns.
 */
#include "apps/command-line/CommandLine.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>

namespace {

// Runs while the program is already exiting, when exit can't be called again. _Exit is what can
// still turn the status into 1.
void FailIfUnheard() {
    if (std::fflush(stdout) == 0 && std::ferror(stdout) == 0) return;
    std::fputs("The output can't be written\n", stderr);
    std::_Exit(1);
}

}  // namespace

CommandLine::CommandLine(int count, char** words, std::string_view help) : count(count), words(words) {
    std::atexit(FailIfUnheard);
    const auto asksForHelp = [](std::string_view word) { return word == "--help"; };
    // Looks at all words, so --help counts even where the value of an option is expected.
    if (std::none_of(words + 1, words + count, asksForHelp)) return;
    std::fwrite(help.data(), 1, help.size(), stdout);
    std::exit(0);
}

bool CommandLine::Takes(std::string_view option) {
    if (IsOver() || option != words[at]) return false;
    ++at;
    return true;
}

std::string CommandLine::Value() {
    // Counts on a Takes that has just succeeded: only then is the word before this one the option.
    const std::string option = words[at - 1];
    if (IsOver()) Refuse(option + " needs a word behind it");
    if (std::string_view(words[at]).starts_with("--"))
        Refuse(option + " needs another word than " + words[at]);
    return words[at++];
}

std::string CommandLine::Text() {
    if (IsOver()) Refuse("it needs more words");
    // A word is left and it begins with a dash, so End is sure to refuse it.
    if (!HasText()) End();
    return words[at++];
}

int CommandLine::Number(int least) {
    if (IsOver()) Refuse(std::string("a number is missing behind ") + words[at - 1]);
    const std::string_view word = words[at++];
    int number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // from_chars stops at the first character that is no digit: "12x" leaves end before the x and
    // is refused. A number too big for an int comes back as an error.
    if (error != std::errc() || end != word.data() + word.size() || number < least)
        Refuse("'" + std::string(word) + "' is no whole number from " + std::to_string(least) + " on");
    return number;
}

void CommandLine::End() const {
    if (HasText()) Refuse(std::string("'") + words[at] + "' is one word too many");
    if (!IsOver()) Refuse(std::string("there is no option ") + words[at]);
}

void CommandLine::Refuse(const std::string& why) const {
    const std::string path = *words, program = path.substr(path.rfind('/') + 1);
    std::fprintf(stderr, "%s: %s. %s --help tells more\n", program.c_str(), why.c_str(), program.c_str());
    std::exit(2);
}
