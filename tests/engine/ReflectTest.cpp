#include <gmock/gmock.h>

#include "engine/reflect/Record.h"
#include "engine/reflect/States.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

struct Base {
    int32_t first{};
    RECORD(Base, first)
};

struct Tree : Base {
    std::string label;
    std::vector<std::shared_ptr<Tree>> branches;
    std::optional<double> weight;
    DERIVED_RECORD(Tree, Base, label, branches, weight)
};

struct Empty {
    RECORD(Empty)
};

class Machine {
public:
    STATES(State, None, Run, Stop)
    std::vector<std::string> calls;

private:
    void Run_Init() { calls.push_back("Run_Init"); }
    void Run_Proc() { calls.push_back("Run_Proc"); }
    void Stop_Term() { calls.push_back("Stop_Term"); }
    int Stop_Init() = delete;
};

TEST(Record, ListsBaseFieldsFirstAndReachesThemByName) {
    std::vector<std::string> names;
    for (const auto& field : Tree::Fields().Fields()) names.push_back(field.name);
    EXPECT_THAT(names, ElementsAre("first", "label", "branches", "weight"));
    EXPECT_TRUE(Empty::Fields().Fields().empty());
    EXPECT_EQ(Tree::Fields().Find("absent"), nullptr);

    Tree tree;
    *static_cast<int32_t*>(Tree::Fields().Find("first")->In(&tree)) = 7;
    EXPECT_EQ(tree.first, 7);

    const auto* branches = Tree::Fields().Find("branches");
    branches->type->resize(branches->In(&tree), 2);
    void* second = branches->type->item(branches->In(&tree), 1);
    const TypeInfo& shared = *branches->type->element;
    ASSERT_EQ(shared.kind, TypeKind::Shared);
    shared.make(second);
    EXPECT_EQ(tree.branches[0], nullptr);
    EXPECT_NE(tree.branches[1], nullptr);
    EXPECT_EQ(&shared.element->record(), &Tree::Fields());
}

TEST(States, FindsPrivateHandlersAndLeavesMissingOnesEmpty) {
    Machine machine;
    const auto& handlers = Machine::StateHandlersOf(&machine, Machine::State{});
    ASSERT_EQ(handlers.size(), 3u);
    EXPECT_EQ(handlers[0].init, nullptr);
    handlers[1].init(&machine);
    handlers[1].proc(&machine);
    EXPECT_EQ(handlers[2].init, nullptr);
    handlers[2].term(&machine);
    EXPECT_THAT(machine.calls, ElementsAre("Run_Init", "Run_Proc", "Stop_Term"));
    EXPECT_STREQ(EnumName(Machine::State::Stop), "Stop");
}

}  // namespace
