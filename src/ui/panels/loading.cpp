#include "ui/panels/loading.h"

#include "base/constants/wholeDefineInterface.h"
#include "ui/panels/awaitedPage.h"
#include "ui/panels/commonLoading.h"

using engine::Node;

static Node& orScene(Node* parent) { return parent ? *parent : engine::scene(); }
static commonLoading* loadingOf(Node* node) { return node ? node->attached<commonLoading>() : nullptr; }

commonLoading* VeskDGetLoading(Node* parent) { return loadingOf(orScene(parent).find("commonLoading", true)); }

commonLoading& VeskDShowLoading(Node* parent, const LoadingOptions& options) {
    if (commonLoading* old = VeskDGetLoading(parent)) old->node().remove();
    commonLoading& loading = *engine::create<commonLoading>(options.size);
    loading.showLoading(orScene(parent), options.mark, options.isTransparent, options.timeOut, options.isShadow);
    return loading;
}

void VeskDCloseLoading(Node* parent, int mark, bool all) {
    commonLoading* loading = VeskDGetLoading(parent);
    if (!loading && all) loading = loadingOf(orScene(parent).find("commonLoading"));
    if (loading) loading->closeLoading(*loading->node().parent(), mark);
}

void VeskDAskForPage(Node& place, engine::Fn<> request, bool isFirst) {
    if (Node* old = place.find("awaitedPage", true)) {
        old->remove();
        VeskDCloseLoading(&place, gShowLoadingMark::page);
    }
    constexpr float low = 100;
    place.add(engine::create<awaitedPage>(std::move(request), isFirst, place.size().h < low), 1000).ask();
}

bool VeskDIsUnknown(const Node& place) { return place.find("awaitedPage", true); }
