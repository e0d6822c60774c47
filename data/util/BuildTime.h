#pragma once

// What this client was built from. The build writes the texts; see BuildTime.cpp.in.
struct BuildTime {
    static const char* const BUILD_TIME;      // "2026/12/23 01:30:00"
    static const char* const BUILD_VERSION;   // "1.0.0"; stored data and the server know the client by it
    static const char* const BUILD_REVISION;  // a number
    static const char* const BUILD_BRANCH;
};

// The installed application, as the system knows it.
struct BundleVersion {
    static const char* GetBundleIdentifier() { return "jp.orikotoba.client"; }
};
