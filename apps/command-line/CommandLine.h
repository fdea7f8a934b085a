#pragma once

#include <string>
#include <string_view>

// What somebody has typed behind a program's name, read word by word. "--help" prints the help and ends the
// program; so does a word that can't be used, which is named, with status 2. A program whose output can't be
// written, as on a full disk, ends with status 1.
class CommandLine {
public:
    CommandLine(int count, char** words, std::string_view help);

    bool IsOver() const { return at == count; }
    // Whether a word comes that is no option.
    bool HasText() const { return !IsOver() && *words[at] != '-'; }
    // Reads the next word if it is this option.
    bool Takes(std::string_view option);
    // The word behind an option.
    std::string Value();
    // One that stands for itself.
    std::string Text();
    int Number(int least = 1);
    int NumberOr(int otherwise) { return IsOver() ? otherwise : Number(); }
    // Nothing else may follow.
    void End() const;

    [[noreturn]] void Refuse(const std::string& why) const;

private:
    int count, at = 1;
    char** words;
};
