#pragma once
#include <optional>

#include "engine/list/virtualList.h"
#include "engine/text/text.h"
#include "ui/panels/asking.h"

/// The foot of a list that comes in pages: a notice whether there is more, and a spinner while a page is awaited. Whoever pulls the list
/// beyond its end and lets go asks for the next one, one at a time; one that was refused may be asked for again. The plainer LoadMoreLine
/// hides when there is nothing more.
class PageNotice {
public:
    /// What asks for a page: to have pulled far enough once, or to let go there, which also needs that there is more.
    enum class Pull { Once, UntilLetGo };
    PageNotice(engine::VirtualList& list, engine::Text& notice, engine::Fn<> requestPage, Pull pull = Pull::Once);
    /// With each answer: whether it brought rows.
    void answered(bool hasMore);

private:
    void heed();
    void requestMore();
    void say(const char* key);
    void sayWhetherMore();
    void showLoadingSprite();
    void hideLoadingSprite();

    engine::VirtualList& list_;
    engine::Text& labelNotice_;
    engine::Fn<> requestPage_;
    const Pull pull_;
    engine::Ref<engine::Sprite> loadingSprite_;
    std::optional<bool> hasMore_;  // until the first answer more may come
    bool fromLoadText_ = false;    // pulled far enough
    Asking page_;
};
