/*
 * Adds particle effects to the tree's layout as it is built, and supplies war nodes through
 * makeNode; the rest of the tree's behaviour is left to collegeScrollView.
 */
#include "screens/research/war/warTechnologyScrollView.h"

#include "screens/research/war/warTechnologyScrollSingle.h"
#include "ui/nodes/effects.h"

warTechnologyScrollView::warTechnologyScrollView(const std::string& layout) : collegeScrollView(layout) {
    child("Bottom_Node_effect")
        .add(VeskDCreateEffectNode(
            {{.plist = "et_zhanzhengkeji_02.plist", .autocull = false}, {.plist = "et_chongwudhs_01.plist", .autocull = false}}));
    child("Top_Node_effect_bg")
        .add(VeskDCreateEffectNode({{.plist = "et_zhanzhengkeji_01.plist", .autocull = false},
                                    {.plist = "et_richangjiangli_05.plist", .rotate = 180, .autocull = false}}));
}

// Returned as the base type, which is how warTechnologyView reaches btnBg.
engine::Ref<technologyNode> warTechnologyScrollView::makeNode() const { return engine::create<warTechnologyScrollSingle>(); }
