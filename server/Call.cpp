#include "server/Call.h"

#include <map>

namespace {

std::map<std::string, Calls::Entry>& Known() {
    static std::map<std::string, Calls::Entry> known;
    return known;
}

std::vector<Calls::Note>& AllNotes() {
    static std::vector<Calls::Note> notes;
    return notes;
}

}  // namespace

const Calls::Entry* Calls::Find(const std::string& path) {
    const auto found = Known().find(path);
    return found == Known().end() ? nullptr : &found->second;
}

bool Calls::Add(const std::string& path, Json (*answer)(PlayerCall&), Seal seal) {
    return Known().emplace(path, Entry{.seal = seal, .answer = answer}).second;
}

bool Calls::Add(const std::string& path, Json (*start)(Call&), Seal seal) {
    return Known().emplace(path, Entry{.seal = seal, .start = start}).second;
}

const std::vector<Calls::Note>& Calls::Notes() { return AllNotes(); }

bool Calls::AddNote(Note note) {
    AllNotes().push_back(note);
    return true;
}

void DropNulls(Json& json) {
    if (json.is_object()) {
        for (auto member = json.begin(); member != json.end();) {
            member = member->is_null() ? json.erase(member) : std::next(member);
        }
    }
    if (json.is_structured()) {
        for (Json& inner : json) DropNulls(inner);
    }
}
