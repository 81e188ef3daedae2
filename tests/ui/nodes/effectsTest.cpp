/*
 * Checks which nodes of a tree are set to additive blending by their names, and that the shader
 * effects listed in two tables supply a value for the textures their code samples.
 */
#include <gtest/gtest.h>

#include <regex>

#include "engine/mesh/program.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/meshEffects.h"

using namespace engine;

TEST(Glow, ReachesThroughPlainNodesOnly) {
    const auto named = [](Ref<Node> node, const char* name) { return node->name = name, node; };
    const Ref<Node> root = create<Node>();
    Node& group = root->add(create<Node>());
    Node& fire = group.add(named(create<Sprite>(), "G_fire"));
    Node& inner = fire.add(named(create<Sprite>(), "G_glow"));
    // Begins with G but lacks the underscore, so neither function may touch it.
    Node& gold = group.add(named(create<Sprite>(), "Gold"));
    std::vector<Node*> told;
    // The walk passes through the plain group but stops at fire, so inner below it stays normal
    // until the other function, which goes on below sprites, reaches it.
    VeskDMixtureGLONEByParentEx(*root, [&](Node& part) { told.push_back(&part); });
    EXPECT_EQ(told, std::vector<Node*>{&fire});
    EXPECT_EQ(fire.blend(), Blend::Additive);
    EXPECT_EQ(inner.blend(), Blend::Normal);
    VeskDMixtureGLONEByParent(*root);
    EXPECT_EQ(inner.blend(), Blend::Additive);
    EXPECT_EQ(gold.blend(), Blend::Normal);
}

/// One without a picture would show the page on which all icons lie. What stands behind an effect is captured while it shows.
TEST(ShaderEffects, HaveAPictureForEachSampler) {
    for (const char* table : {"shaderEffects", "treasureHuntEffectConfig"}) {
        const engine::Table<ShaderEffect> effects(table);
        for (const ShaderEffect& effect : effects.rows()) {
            const std::string code = readFile("shaders/" + effect.shader + ".frag").value_or("");
            const auto values = readValues(effect.param);
            const std::regex declared("sampler2D ([^;]*);"), name("\\w+");
            for (std::sregex_iterator line(code.begin(), code.end(), declared), end; line != end; ++line) {
                // One declaration can list several names separated by commas, which the second
                // pattern picks out one by one. They are copied into a string that outlives the
                // loop, since the iterators point into it.
                const std::string names = (*line)[1];
                for (std::sregex_iterator each(names.begin(), names.end(), name); each != end; ++each)
                    EXPECT_TRUE(values.contains(each->str()) || each->str() == "_GrabTexture") << effect.shader << " lacks " << each->str();
            }
        }
    }
}
