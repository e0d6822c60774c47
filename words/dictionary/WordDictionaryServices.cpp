#include "words/dictionary/WordDictionaryServices.h"

#include <chrono>

namespace Ivra::Util::WordDictionary {

WordDictionaryServices WordDictionaryServices::current;

int64_t WordDictionaryServices::DeviceTime() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}  // namespace Ivra::Util::WordDictionary
