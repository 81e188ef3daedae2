#pragma once
#include "engine/text/text.h"

// What layouts share, for nodes that code makes.
namespace engine {
/// The look of a text of res/layouts/styles.xml: textStyle("cardBody").
TextStyle textStyle(std::string_view name);

/// Says in the middle of a list why it has no rows, as the layout "emptyNotice" or another one looks; an empty text says nothing. A
/// VirtualList shows it whenever it is refreshed without rows, any other node until the text is taken away.
void setEmptyNotice(Node& list, std::string_view text, std::string_view layout = {});
}  // namespace engine
