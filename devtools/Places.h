#pragma once

#include <string>

#include "engine/reflect/Record.h"

// Where the tools send things to, and ask for things. Each developer writes it into a file of his own, "developer.json"
// in the game's data folder:
//
//   { "mail": "bugs@example.jp", "captures": "https://example.jp/uploader/ivra/upload" }
//
// What it doesn't name is empty, and then nothing is sent.
struct Places {
    std::string mail;  // takes reports from the log window
    std::string captures,
        capturesOutside;              // take pictures with reports: inside the developers' network, and outside it
    std::string captureToken;         // gives the token that these may ask for
    std::string STG_TEST_URL_FORMAT;  // the numbered test servers: "https://test{0:D2}.example.jp/socialsv/"
    std::string API_URL;              // names the game servers that run
    std::string AUTH_HEADER_KEY, AUTH_HEADER_VALUE;  // what it wants to see of those who ask
    RECORD(Places, mail, captures, capturesOutside, captureToken, STG_TEST_URL_FORMAT, API_URL, AUTH_HEADER_KEY,
           AUTH_HEADER_VALUE)

    static Places Read();
};
