#pragma once
#include "engine/list/virtualList.h"
#include "engine/text/text.h"
#include "ui/panels/asking.h"

/// The line under a list that comes in pages: it says that there is more, and a pull past the end fetches it. A page that was refused can
/// be fetched again.
class LoadMoreLine {
public:
    struct Margins {
        float top = 10, bottom = 0;
        float line = 40;  // more at the bottom while it shows
    };
    LoadMoreLine(engine::VirtualList& list, engine::Text& line, Margins margins, engine::Fn<> loadPage);
    /// With each answer, before the list is refreshed.
    void setMore(bool thereIsMore);

private:
    engine::VirtualList& list_;
    engine::Text& line_;
    Margins margins_;
    Asking page_;
};
