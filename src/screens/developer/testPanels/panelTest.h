#pragma once
#include "ui/basePanel.h"

/// A test of a panel that has no button on it: the command "call NAME" runs it while the panel is open.
///     const PanelTest words("testWords", &htmlRichTestView::testWords);
class PanelTest {
public:
    template <class Panel>
    PanelTest(std::string_view name, void (Panel::*operation)())
        : PanelTest(name, Run([operation](basePanel& open) {
                        auto* panel = dynamic_cast<Panel*>(&open);
                        if (panel) (panel->*operation)();
                        return panel != nullptr;
                    })) {}
    /// False: the panel has no such test.
    static bool run(std::string_view name, basePanel& open);

private:
    using Run = std::function<bool(basePanel& open)>;
    PanelTest(std::string_view name, Run run);
};
