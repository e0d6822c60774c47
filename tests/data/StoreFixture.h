/*
 * Builds on the sandbox: it gives the clock a server time, hands out the process-wide store and
 * turns JSON into records for the tests. The repository is deleted after each test, so nothing
 * taken from store may be used in the next one.
 */
#pragma once

#include <string_view>

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"
#include "framework/net/json/Records.h"
#include "framework/net/time/Manager.h"
#include "tests/data/Sandbox.h"

// An empty data store for each test. Tables and answers are given as the server sends them.
class StoreTest : public Sandbox {
protected:
    // A time far above zero leaves room for tests that go back by two years.
    StoreTest() { ZLKIT::Common::Time::Manager::AddResponseTime(50 * kYear, 0, 0); }
    ~StoreTest() override { Ivra::Util::Context::DeleteRepository(); }

    int32_t Load(std::string_view key, std::string_view rows) { return Ivra::Util::LoadMasterTable(store, key, rows); }
    template <class Record>
    static std::shared_ptr<Record> Answer(std::string_view json) {
        ZLKIT::Common::Json::Reader reader(json);
        using ZLKIT::Common::Json::RecordReader;
        auto record = std::make_shared<Record>();
        RecordReader(reader, RecordReader::Null::IsNoValue).ReadValue(record.get(), Engine::TypeOf<Record>());
        return record;
    }
    template <class Record>
    static std::vector<std::shared_ptr<Record>> Answers(std::string_view json) {
        return *Answer<std::vector<std::shared_ptr<Record>>>(json);
    }
    static int64_t Now() { return ZLKIT::Common::Time::Manager::clientTime(); }

    // 365 days in milliseconds: 365 * 86,400,000.
    static constexpr int64_t kYear = 31'536'000'000;
    Ivra::Util::IDataRepository& store = Ivra::Util::Context::data();
};
