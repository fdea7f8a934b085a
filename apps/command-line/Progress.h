#pragma once

#include <unistd.h>

#include <cstdio>

// Tells whoever watches a long work how far it is. What is printed next takes the line.
inline void ShowProgress(int done, std::size_t all, const char* what) {
    if (isatty(STDERR_FILENO)) std::fprintf(stderr, "\r%d of %zu %s\r", done, all, what);
}
