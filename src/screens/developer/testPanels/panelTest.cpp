/*
 * Keeps the tests that PanelTest objects enter under a name while they are constructed, and runs
 * those of a name on the open panel until one accepts it.
 */
#include "screens/developer/testPanels/panelTest.h"

// A static inside a function is built at first use, so PanelTest objects in any source file can
// register during start-up, whatever their order.
static auto& panelTests() {
    static std::multimap<std::string_view, std::function<bool(basePanel&)>> all;  // two panels may have tests of one name
    return all;
}

PanelTest::PanelTest(std::string_view name, Run run) { panelTests().emplace(name, std::move(run)); }
bool PanelTest::run(std::string_view name, basePanel& open) {
    const auto [first, last] = panelTests().equal_range(name);
    return std::any_of(first, last, [&](const auto& test) { return test.second(open); });
}
