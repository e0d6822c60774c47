#include <iostream>

#include "tools/content_check/Faults.h"

int main(int argc, char** argv) {
    if (argc != 2 || argv[1][0] == '-') {
        std::cerr << "usage: content_check FOLDER\n";
        return 2;
    }
    const std::vector<std::string> faults = ContentCheck::FindFaults(argv[1]);
    for (const std::string& fault : faults) std::cerr << fault << '\n';
    return faults.empty() ? 0 : 1;
}
