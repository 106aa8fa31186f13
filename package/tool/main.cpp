/*
 * Packs a folder into an archive from the command line, and exits with 2 for wrong arguments or 1
 * for an error.
 */
#include <cstdio>

#include "package/tool/Set.h"

int main(int count, char** words) {
    if (count != 4) {
        std::fprintf(stderr, "usage: pack FOLDER ARCHIVE.dat SHEETS\n");
        return 2;
    }
    try {
        package::PackSet(words[1], words[2], words[3]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
