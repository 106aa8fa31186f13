#include <cstdio>

#include "package/tool/Set.h"

int main(int count, char** words) {
    if (count != 3) {
        std::fprintf(stderr, "usage: pack FOLDER ARCHIVE.dat\n");
        return 2;
    }
    try {
        package::PackSet(words[1], words[2]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
