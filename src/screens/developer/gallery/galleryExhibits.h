/*
 * Declares the common form of an exhibit, a named node with the room it takes, and the functions
 * that supply the gallery's sections with them.
 */
#pragma once
#include "engine/widget/widgets.h"

/// What the gallery shows: each source of widgets adds a section.
namespace exhibits {
struct Exhibit {
    std::string name;
    engine::Ref<engine::Node> node;
    engine::Size room;
    bool newRow = false;
};
using Exhibits = std::vector<Exhibit>;

Exhibit text(std::string_view words, engine::TextStyle style, float width = 0);

template <class W, class F>
Exhibit widget(F fill, engine::Size room = {}) {
    // Fills the widget before measuring it, since filling may change its size. A room with a width
    // above 0 replaces the measured size.
    const engine::Ref<W> made = engine::create<W>();
    fill(*made);
    return {std::string(made->className()), &made->node(), room.w > 0 ? room : made->node().size()};
}

Exhibits moments();
Exhibits touches();
Exhibits dialogs();
Exhibits lists();
Exhibits rankings();
Exhibits choices();
Exhibits carousels();
Exhibits chats();
}  // namespace exhibits
