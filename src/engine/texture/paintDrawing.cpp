/*
 * Turns a drawing, whose recipe is a list of parts, into a picture in a texture. paintDrawing()
 * measures the frame and its bleed, gets a cell, and lets a Sketcher write the parts down as
 * strokes, which beginPicture() takes over. Models are slow, so they are jobs in modelJobs():
 * readyToPaint() starts them in the background, the Sketcher finds the same job by its key, and
 * whoever runs it first paints it. A large model that stands alone skips the strokes and is
 * written to its texture at once. Boxes are in points with y down, pixel rows count upward.
 */
#include <atomic>
#include <glm/common.hpp>
#include <mutex>
#include <sstream>

#include "engine/loop/loop.h"
#include "engine/store/keptWork.h"
#include "engine/store/table.h"
#include "engine/texture/art.h"
#include "engine/texture/atlas.h"
#include "engine/texture/body.h"
#include "engine/texture/model.h"
#include "engine/texture/silhouette.h"
#include "engine/texture/sketch.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr int deepest = 8;  // recipes within recipes

// The role picks a tone, but alpha comes from the ink's own colour in each case. That is why
// hiddenBehind() can test parts without looking up their own tones.
Vec4 resolve(const Ink& ink, const Tones& tones, const Drawing& look = {}) {
    const auto tone = [&]() -> Vec4 {
        switch (ink.role) {
            case Ink::Light:
                return tones.light;
            case Ink::Bright:
                return glm::mix(tones.mid, tones.light, 0.25f);
            case Ink::Mid:
                return tones.mid;
            case Ink::Dim:
                return glm::mix(tones.mid, tones.deep, 0.5f);
            case Ink::Deep:
                return tones.deep;
            default:
                return ink.colour;
        }
    }();
    const float grey = 0.3f * tone.r + 0.59f * tone.g + 0.11f * tone.b;
    const Vec3 slate = glm::min(grey * Vec3(0.9f, 0.97f, 1.16f), Vec3(1));  // neutral grey looks brown on the blue panels
    const Vec3 colour = (look.grey ? slate : Vec3(tone)) * look.light;
    return {colour, ink.colour.a};
}

/// One direction of a part's box: two of start, end and length say all; a length alone is centred.
void stretch(float& from, float& length, float whole, const std::optional<Length>& start, const std::optional<Length>& end,
             const std::optional<Length>& size) {
    const float low = start ? start->of(whole) : 0, high = end ? end->of(whole) : 0;
    // In a whole of 100: start 10 and end 20 leave 70 from 10 on; end 20 with a size of 30 begins
    // at 50; a size of 30 alone begins at 35. If all three are given, the end has no say.
    length = size ? size->of(whole) : whole - low - high;
    from += start ? low : end ? whole - high - length : size ? (whole - length) / 2 : 0;
}

Rect boxOf(const Part& part, Rect whole) {
    Rect box = whole;
    stretch(box.x, box.w, whole.w, part.left, part.right, part.width);
    stretch(box.y, box.h, whole.h, part.top, part.bottom, part.height);
    return box;
}

float softOf(const Part& part, Rect whole) { return part.soft.of(std::min(whole.w, whole.h)); }

Vec4 radiiOf(const Part& part, const Recipe& recipe, Rect box, Rect whole) {
    const float most = std::max(0.f, std::min(box.w, box.h) / 2);  // a small picture may leave no box
    Vec4 radii;
    for (int i = 0; i < 4; ++i) {
        // Without radii of its own a part follows the recipe's corner, less its inset from the
        // left: a radius of 12 and a box 4 further in give 8, so both curves share a middle. Own
        // radii are repeated until four are filled, so one value serves for all corners.
        const float radius = part.radii.empty() ? recipe.radius.of(std::min(whole.w, whole.h)) - (box.x - whole.x)
                                                : part.radii[size_t(i) % part.radii.size()].of(std::min(box.w, box.h));
        radii[i] = std::clamp(radius, 0.f, most);
    }
    return radii;
}

// Says whether the plain rectangle of the box, but for its corners and line, hides what is below.
// Repeated parts are left out, since boxOf() gives just the first place.
bool isOpaqueBox(const Part& part, Rect whole, const Tones& tones) {
    return part.kind == Part::Box && softOf(part, whole) <= 0 && part.lattice <= 0 && part.turn == 0 && !part.glow && part.repeat == 1 &&
           resolve(part.fill.from, tones).a >= 1 && resolve(part.fill.to, tones).a >= 1;
}

/// The largest area of the finished picture that nothing shines through.
Rect solidPart(const Recipe& recipe, Rect whole, const Tones& tones, int depth = 0) {
    Rect largest;
    for (const Part& part : recipe.parts) {
        const Tones* own = part.tone.empty() ? nullptr : findTones(part.tone);
        const Tones& used = own ? *own : tones;
        const Rect box = boxOf(part, whole);
        Rect solid;
        if (const Recipe* inner = part.kind == Part::Use && depth < deepest ? findRecipe(part.text) : nullptr) {
            solid = solidPart(*inner, box, used, depth + 1);
        } else if (isOpaqueBox(part, whole, used)) {
            const Vec4 radii = radiiOf(part, recipe, box, whole);
            // A rectangle inside a round corner has to move in by 1 - 0.707 = 0.293 of the radius,
            // here rounded up to 0.3. A radius of 10 and a line of 2 make 5, and 6 with a point
            // for the smoothed edge; a box with square corners and no line keeps its full size.
            const float corner = std::max({radii.x, radii.y, radii.z, radii.w}) * 0.3f + part.line, edge = corner > 0 ? corner + 1 : 0;
            solid = {box.x + edge, box.y + edge, box.w - 2 * edge, box.h - 2 * edge};
        }
        // Two negative sides would multiply to a positive area, so one is tested by itself.
        if (solid.w > 0 && solid.w * solid.h > largest.w * largest.h) largest = solid;
    }
    return largest;
}

/// The largest area that a later part fills completely: nothing below needs painting there.
Rect hiddenBehind(const Recipe& recipe, size_t after, Rect whole, const Tones& tones) {
    Rect hidden;
    // Recipes inside this one are not looked into, which at worst paints more than needed.
    for (size_t i = after + 1; i < recipe.parts.size(); ++i) {
        const Part& part = recipe.parts[i];
        if (!isOpaqueBox(part, whole, tones)) continue;
        Rect box = boxOf(part, whole);
        const Vec4 radii = radiiOf(part, recipe, box, whole);
        const float edge = std::max({radii.x, radii.y, radii.z, radii.w}) * 0.3f + part.line + 1;
        box = {box.x + edge, box.y + edge, box.w - 2 * edge, box.h - 2 * edge};
        if (box.w > 0 && box.h > 0 && box.w * box.h > hidden.w * hidden.h) hidden = box;
    }
    return hidden;
}

/// Several frames may show parts of one picture, as the pieces of a weapon do: it is painted and held once.
struct SharedPicture {
    Bitmap bitmap;
    Silhouette silhouette;
    std::once_flag once;
};
std::shared_ptr<SharedPicture> sharedPicture(const std::string& about) {
    static std::mutex mutex;
    // Not destroyed at exit, when other threads may still be painting. It holds weak pointers: a
    // picture lives as long as a job holds it, and its name is swept out by a later call.
    static auto& all = *new std::map<std::string, std::weak_ptr<SharedPicture>>;
    const std::lock_guard lock(mutex);
    std::erase_if(all, [](const auto& each) { return each.second.expired(); });
    auto picture = all[about].lock();
    if (!picture) all[about] = picture = std::make_shared<SharedPicture>();
    return picture;
}

/// A model takes a while: whoever comes first paints it, the thread that needs it or one that had time before.
struct ModelJob {
    std::shared_ptr<const ModelArt> art;
    const Model* model;  // of `art`
    ModelLook look;
    int width, height;
    float density;
    std::shared_ptr<SharedPicture> picture;
    std::once_flag once;
    bool isReady = false;  // the loop was told that another thread has painted it
    uint64_t askedAt = 0;  // step
    void run() {
        // `once` keeps one job from being painted twice, picture->once two jobs whose meshes have
        // the same fingerprint. A second caller waits until the first is done, so `picture` may be
        // read after run() has returned.
        std::call_once(once, [this] {
            const ModelMesh mesh = buildModel(*art, *model, look);
            const Fingerprint known = about(mesh);
            picture = sharedPicture(known.text());
            std::call_once(picture->once, [&] {
                const auto paint = [&] {
                    Bitmap painted = paintModel(mesh, model->foot, width, height, density);
                    if (model->edge > 0) drawEdge(painted, model->edge * density);
                    if (model->radius > 0) roundCorners(painted, model->radius * density);
                    return std::move(painted.rgba);
                };
                picture->bitmap = {width, height, keptWork(known, size_t(width) * height * 4, paint)};
                picture->silhouette = silhouetteOf(picture->bitmap, 0, 0, {float(width), float(height)});
            });
        });
    }

private:
    // The name under which equal pictures are shared: a new input of the painter has to be mixed
    // in here, or two different pictures would get one name. Facets and looks go in field by
    // field, so that no padding between their fields gets in.
    Fingerprint about(const ModelMesh& mesh) const {
        const uint32_t painterVersion[] = {1, mesh.lampsOnly ? 2u : 0u};
        Fingerprint about;
        about.mix(&painterVersion, sizeof painterVersion), about.mix(&model->foot, sizeof model->foot),
            about.mix(&model->edge, sizeof model->edge), about.mix(&model->radius, sizeof model->radius), about.mix(&width, sizeof width),
            about.mix(&height, sizeof height);
        for (const Facet& facet : mesh.facets) {
            const uint32_t look = facet.look;
            about.mix(facet.at.data(), sizeof facet.at), about.mix(facet.normal.data(), sizeof facet.normal), about.mix(&look, sizeof look);
        }
        for (const Look& look : mesh.looks) {
            const uint32_t grain = look.grain;
            about.mix(&look.tones, sizeof look.tones), about.mix(&grain, sizeof grain), about.mix(&look.light, sizeof look.light);
        }
        return about;
    }
};
using ModelKey = std::tuple<const Drawing*, const Tones*, std::string, int, int>;  // also its name and size
// The keys hold addresses of drawings and tones, which may be gone or stand for others once the
// tables are read anew, so a new generation empties the map. It has no lock: background work keeps
// to a pointer to its job and does not come here.
std::map<ModelKey, std::shared_ptr<ModelJob>>& modelJobs() {
    static auto& jobs = *new std::map<ModelKey, std::shared_ptr<ModelJob>>;
    static int generation = tableGeneration();
    if (std::exchange(generation, tableGeneration()) != tableGeneration()) jobs.clear();
    return jobs;
}

std::shared_ptr<ModelJob> jobOf(const Drawing& drawing, const std::string& name, const Tones& tones, int width, int height) {
    const Model* model = findModel(name);
    if (!model) return nullptr;
    auto job = std::make_shared<ModelJob>();
    job->art = modelArt(), job->model = model;
    job->look = {.own = tones, .stage = drawing.number ? drawing.number : 3, .dress = drawing.symbol, .frame = drawing.name};
    job->density = float(width) / model->size.w;
    job->width = width, job->height = height;
    return job;
}

/// What models a frame takes. Two that look alike are painted once.
class TakenModels {
public:
    explicit TakenModels(const Drawing& look) : look_(look) {}
    ~TakenModels() {
        // The jobs leave the map but live on in the strokes that captured them. A model wanted
        // again later starts a new job, which finds the shared picture if that is still held.
        for (const ModelKey& key : taken_) modelJobs().erase(key);
    }
    /// Nothing when there is no such model.
    std::shared_ptr<ModelJob> take(const std::string& model, const Tones& tones, int width, int height) {
        auto& job = modelJobs()[taken_.emplace_back(&look_, &tones, model, width, height)];
        if (!job) job = jobOf(look_, model, tones, width, height);
        return job;
    }

private:
    const Drawing& look_;
    std::vector<ModelKey> taken_;
};

/// The column `symbol` may also say what models wear, in words with "=". The sign is the word without.
std::string signIn(const std::string& symbol) {
    // "@tick hat=red" gives "@tick". Without "=" the text is kept whole, spaces included; if each
    // word has one, there is no sign.
    if (symbol.find('=') == symbol.npos) return symbol;
    std::istringstream words(symbol);
    for (std::string word; words >> word;)
        if (word.find('=') == word.npos) return word;
    return {};
}

/// What stands in a part's place.
struct InnerRecipe {
    const Recipe* recipe;  // unless there is none of that name
    Rect box;
    const Part* model = nullptr;  // of a symbol that is nothing else, as "@littleLord"
};
/// Nothing for a part that is drawn by itself.
std::optional<InnerRecipe> innerRecipe(const Part& part, std::string_view sign, Rect box) {
    // A name that leads nowhere still gives an InnerRecipe, with no recipe in it: the part is then
    // skipped instead of drawn by itself.
    if (part.kind == Part::Use) return {{findRecipe(part.text), box}};
    const std::string_view symbol = part.text.empty() ? sign : part.text;
    if (part.kind != Part::Symbol || !symbol.starts_with('@')) return {};
    // Recipes used as symbols are laid out in a centred square: a box of 60 by 40 becomes 40 by
    // 40, moved 10 to the right.
    const float side = std::min(box.w, box.h);
    const Recipe* recipe = findRecipe(symbol.substr(1));
    const bool isModel = recipe && recipe->parts.size() == 1 && recipe->parts[0].kind == Part::Model;
    return {{recipe, {box.x + (box.w - side) / 2, box.y + (box.h - side) / 2, side, side}, isModel ? &recipe->parts[0] : nullptr}};
}

/// It fills the frame, with nothing around it.
bool isModelAlone(const Drawing& drawing) {
    const Recipe& recipe = *drawing.recipe;
    // The light has to be 1, since paintLargeModel() writes such a picture out as it is, where a
    // stroke would apply the light. Callers make sure first that there is a recipe.
    return recipe.cut && recipe.parts.size() == 1 && recipe.parts[0].kind == Part::Model && drawing.light == 1;
}

/// Writes down how a frame is painted. Recipes may be read anew meanwhile: strokes keep copies of what they need.
class Sketcher {
public:
    Sketcher(Sketch& sketch, const Drawing& look)
        : sketch_(sketch), sheet_(sketch.sheet), look_(look), sign_(signIn(look.symbol)), models_(look) {}
    /// Known of a model that stands alone and was made ready.
    const Silhouette& silhouette() const { return silhouette_; }

    // Goes through the parts from the back to the front and calls itself for a recipe inside,
    // whose box becomes the new whole. Inner recipes are tested first, then models, then symbols;
    // what is left is a shape. areModelsReady() walks the same way and has to come to the same
    // models and boxes.
    void draw(const Recipe& recipe, const Tones& tones, Rect whole, int depth = 0) {
        for (size_t i = 0; i < recipe.parts.size(); ++i) {
            const Part& part = recipe.parts[i];
            const Tones* own = part.tone.empty() ? nullptr : findTones(part.tone);
            const Tones& used = own ? *own : tones;
            Rect box = boxOf(part, whole);
            for (int time = 0; time < part.repeat; ++time, box.x += part.stepX.of(whole.w), box.y += part.stepY.of(whole.h)) {
                const std::string& shown = part.text.empty() ? sign_ : part.text;
                if (const auto inner = innerRecipe(part, sign_, box)) {
                    if (inner->model) drawModel(*inner->model, used, inner->box, &part);
                    else if (inner->recipe && depth < deepest) draw(*inner->recipe, used, inner->box, depth + 1);
                    continue;
                }
                if (part.kind == Part::Model) {
                    drawModel(part, used, box);
                    continue;
                }
                if (part.kind == Part::Symbol) {
                    // An odd number lifts the symbol by its hop, so it jumps as the number counts
                    // on.
                    const Rect place{box.x, box.y - (look_.number % 2 ? part.hop.of(box.h) : 0), box.w, box.h};
                    if (!shown.empty() && std::isalnum(uint8_t(shown[0]))) drawLetters(shown, used, place);
                    else if (!shown.empty()) drawSign(part, shown, place);
                    continue;
                }
                // The casts carry the plain number over, so the kinds and directions of a Part
                // have to match those of a Brush.
                const Brush brush{.shape = part.kind == Part::Path ? Brush::Box : Brush::Shape(part.kind),
                                  .run = Brush::Run(part.direction),
                                  .area = box,
                                  .radii = radiiOf(part, recipe, box, whole),
                                  .from = resolve(part.fill.from, used, look_),
                                  .to = resolve(part.fill.to, used, look_),
                                  .line = part.line,
                                  .lineFrom = resolve(part.lineFill.from, used, look_),
                                  .lineTo = resolve(part.lineFill.to, used, look_),
                                  .soft = softOf(part, whole),
                                  .lattice = part.lattice,
                                  .turn = part.turn,
                                  .glow = part.glow};
                if (part.kind == Part::Path) drawOutline(part.text, fillPath, brush);
                else add([brush, hidden = hiddenBehind(recipe, i, whole, tones)](Painter& painter) { painter.paint(brush, hidden); });
            }
        }
    }

private:
    // Strokes are run after the sketch has been moved away from here, so they must not capture
    // `this` or references into the tables; they hold copies and shared pointers.
    void add(std::function<void(Painter&)> stroke) { sketch_.strokes.push_back(std::move(stroke)); }
    float column(float x) const { return (sheet_.bleed + x) * sheet_.density; }
    // Rows count from the lowest up, boxes from the top down. With a sheet 100 high, a bleed of 5
    // and a density of 2, y = 10 is at row 70.
    float row(float y) const { return float(sheet_.height) - (sheet_.bleed + y) * sheet_.density; }

    // Drawn by the first call of a stroke that needs it. A std::function needs captures that can
    // be copied, which a once_flag cannot, so a Sign is held by a shared pointer.
    struct Sign {
        std::once_flag once;
        Bitmap drawn;
    };

    /// One that stands among symbols and is seen from near, without a ground, gets their rim and shadow.
    void drawModel(const Part& part, const Tones& tones, Rect box, const Part* symbol = nullptr) {
        // areModelsReady() rounds the same sizes in the same way; otherwise the key would differ
        // by a pixel and the prepared job would be passed over.
        const int width = int(std::lround(box.w * sheet_.density)), height = int(std::lround(box.h * sheet_.density));
        const int x = int(std::lround(column(box.x))),
                  y = sheet_.height - int(std::lround((sheet_.bleed + box.y) * sheet_.density)) - height;
        const auto job = models_.take(part.text, tones, width, height);
        if (!job) return;
        // The picture of a job exists once it has run, so it is read here just for a finished one.
        // Otherwise the silhouette stays empty.
        if (job->isReady && isModelAlone(look_)) silhouette_ = job->picture->silhouette;
        // A foot below 0 puts the model's origin under the lower edge, so no ground is seen.
        const auto sign = symbol && job->model->foot.y < 0 ? std::make_shared<Sign>() : nullptr;
        const SymbolLook look = symbol ? SymbolLook{.rim = symbol->rim, .shadow = symbol->shadow} : SymbolLook();
        add([=, light = look_.light](Painter& painter) {
            job->run();
            const Bitmap& figure = job->picture->bitmap;
            if (sign) std::call_once(sign->once, [&] { sign->drawn = inked(figure, float(width), look); });
            const Bitmap& drawn = sign ? sign->drawn : figure;
            // An inked bitmap may be larger than the figure and is centred on its place: 72 pixels
            // for 64 begin 4 further left and 4 lower.
            painter.put(drawn, Vec4(light, light, light, 1), x - (drawn.width - width) / 2, y - (drawn.height - height) / 2);
        });
    }

    void drawSign(const Part& part, const std::string& symbol, Rect box) {
        const Vec4 tint = part.fill.from.colour.a > 0 ? part.fill.from.colour : Vec4(1);
        const Vec2 middle((sheet_.bleed + box.x + box.w / 2) * sheet_.density,
                          float(sheet_.height) - (sheet_.bleed + box.y + box.h / 2) * sheet_.density);
        const SymbolLook look{part.rim, part.shadow, look_.light, look_.grey, part.gold};
        const auto sign = std::make_shared<Sign>();
        loadSymbols();
        add([sign, symbol, look, tint, middle, pixels = std::min(box.w, box.h) * sheet_.density](Painter& painter) {
            const auto [from, end] = painter.rows();
            // A stroke may be asked for some of the rows only. A full side above and below the
            // middle leaves half a side of room for rim and shadow.
            if (middle.y + pixels < float(from) || middle.y - pixels > float(end)) return;
            std::call_once(sign->once, [&] { sign->drawn = drawSymbol(symbol, pixels, look); });
            const Bitmap& drawn = sign->drawn;
            painter.put(drawn, tint, int(std::lround(middle.x - float(drawn.width) / 2)),
                        int(std::lround(middle.y - float(drawn.height) / 2)));
        });
    }

    /// A path or letters. Their line lies around the shape, not inside as with boxes; one below 0 lies inside, over the filling.
    void drawOutline(const std::string& text, decltype(fillPath) fill, Brush brush) {
        // Taken out of the brush, as the line is painted by a second one, `edge`, and turned from
        // points into pixels.
        const float line = std::exchange(brush.line, 0) * sheet_.density;
        const Rect& area = brush.area;
        const Rect pixels{column(area.x), row(area.y + area.h), area.w * sheet_.density, area.h * sheet_.density};
        Brush edge = brush;
        edge.from = brush.lineFrom, edge.to = brush.lineTo;
        if (line < 0) edge.lattice = 0;
        add([text, fill, brush, edge, line, pixels](Painter& painter) {
            // A line on both sides goes first, and the filling covers its inner half. A line on
            // the inner side goes last, since the filling would hide it.
            if (line > 0) painter.fill(edge, fill(text, pixels, line, painter.rows()));
            painter.fill(brush, fill(text, pixels, 0, painter.rows()));
            if (line < 0) painter.fill(edge, fill(text, pixels, line, painter.rows()));
        });
    }

    /// Symbols may also be letters ("SS", "1") or other recipes ("@tick").
    void drawLetters(const std::string& letters, const Tones& tones, Rect box) {
        const float side = std::min(box.w, box.h);
        // The letters keep 6 percent free at the sides and 20 above and below, while `side` is
        // that of the full box: 40 points make a line of 40 * 0.055 + 0.5 = 2.7.
        box = {box.x + box.w * 0.06f, box.y + box.h * 0.2f, box.w * 0.88f, box.h * 0.6f};
        drawOutline(letters, fillLetters,
                    {.area = box,
                     .from = Vec4(1),
                     .to = Vec4(Vec3(tones.light), 1),
                     .line = side * 0.055f + 0.5f,
                     .lineFrom = Vec4(0.08f, 0.05f, 0.18f, 1),
                     .lineTo = Vec4(0.08f, 0.05f, 0.18f, 1)});
    }

    Sketch& sketch_;
    const Sheet& sheet_;
    const Drawing& look_;
    const std::string sign_;
    TakenModels models_;
    Silhouette silhouette_;
};

/// How far the parts of a recipe that fills `box` reach beyond the whole frame.
float bleedOf(const Recipe& recipe, Rect box, Rect whole, int depth = 0) {
    float most = 0;
    for (const Part& part : recipe.parts) {
        Rect area = boxOf(part, box);
        if (part.kind == Part::Use && depth < deepest)
            if (const Recipe* inner = findRecipe(part.text)) most = std::max(most, bleedOf(*inner, area, whole, depth + 1));
        // Repeats widen the area as far as the last one: 3 times with a step of 10 add 20.
        area.w += part.stepX.of(box.w) * float(part.repeat - 1), area.h += part.stepY.of(box.h) * float(part.repeat - 1);
        float reach = softOf(part, box) + (part.kind == Part::Path ? part.line : 0);
        if (part.kind == Part::Symbol) reach = std::min(area.w, area.h) * 0.17f;
        // With a soft edge of 8, a box that ends at the frame's right edge gives 8 there; one that
        // ends 10 before it gives -2, which changes nothing as `most` begins at 0.
        most = std::max({most, whole.x - area.x + reach, whole.y - area.y + reach, area.x + area.w - whole.x - whole.w + reach,
                         area.y + area.h - whole.y - whole.h + reach});
    }
    return most;
}

/// Nothing but one model, so large that it has a texture of its own.
bool isLargeModel(const Drawing& drawing, int width, int height) {
    return drawing.recipe && isModelAlone(drawing) && !fitsShared(width, height);
}

/// A quarter of a building's box is air around it, which gets no memory. The picture reaches beyond its texture then, and shows what
/// the texture has at its edges: nothing.
Picture paintLargeModel(const Drawing& drawing, Size painted, int width, int height, const std::function<Cell(int, int)>& place) {
    // The TakenModels is gone at the end of this statement and takes the job out of the map; `job`
    // keeps it alive. run() waits if another thread is already painting it.
    const auto job = TakenModels(drawing).take(drawing.recipe->parts[0].text, drawing.tones, width, height);
    if (job) job->run();
    const Bitmap none{width, height, std::vector<uint8_t>(job ? 0 : size_t(width) * height * 4)},
        &bitmap = job ? job->picture->bitmap : none;
    const Silhouette silhouette = job ? job->picture->silhouette : Silhouette{};
    PixelRect shown;
    for (const Rect& band : silhouette.bands)
        shown = shown.with({int(std::lround(band.x * width)), int(std::lround(band.y * height)), int(std::lround(band.w * width)),
                            int(std::lround(band.h * height))});
    // A piece small enough for a shared texture would have neighbours there, and uv beyond its
    // edges would show them, so the picture is kept whole then.
    if (shown.empty() || fitsShared(shown.w, shown.h)) shown = {0, 0, width, height};
    std::vector<uint8_t> rows;
    rows.reserve(size_t(shown.w) * shown.h * 4);
    for (int y = shown.y; y < shown.y + shown.h; ++y) {
        // The bitmap begins with its top row, the texture with its lowest.
        const uint8_t* from = &bitmap.rgba[(size_t(height - 1 - y) * width + shown.x) * 4];
        rows.insert(rows.end(), from, from + size_t(shown.w) * 4);
    }
    const Cell cell = place(shown.w, shown.h);
    cell.texture->write(cell.area.x, cell.area.y, shown.w, shown.h, rows.data());
    const float w = float(shown.w), h = float(shown.h);
    // uv is measured in sizes of the piece: a picture 1000 wide with the piece from 100 to 900
    // gets -0.125 and 1.25, so pixel 100 falls on 0 and pixel 900 on 1.
    return {.texture = cell.texture,
            .uv = {-shown.x / w, -shown.y / h, width / w, height / h},
            .size = painted,
            .hold = std::make_shared<Silhouette>(silhouette)};
}
float stiff(const Recipe& recipe, Size size) { return std::ceil(recipe.end.of(std::min(size.w, size.h))); }
}  // namespace

Size paintedSize(const Drawing& drawing, Size shown, float density) {
    if (shown.w <= 0 || shown.h <= 0) shown = drawing.size;
    if (drawing.recipe) {
        // A stretching picture is painted with its two ends and 4 points between them, which
        // `centre` marks for drawing out: ends of 12 make 28 points, however wide it is shown.
        const float least = 2 * stiff(*drawing.recipe, shown) + 4;
        if (drawing.recipe->stretchX) shown.w = std::min(shown.w, least);
        if (drawing.recipe->stretchY) shown.h = std::min(shown.h, least);
    }
    constexpr float most = 2048;
    // Whole in pixels, given back in points: 33.3 at a density of 2 is 66.6, so 67 pixels or 33.5
    // points.
    return {std::clamp(std::round(shown.w * density), 1.f, most) / density, std::clamp(std::round(shown.h * density), 1.f, most) / density};
}

static float zoomOf(const Drawing& drawing, Size painted) {
    // A recipe that zooms is laid out at its own width and scaled as a whole; others are laid out
    // at the size painted.
    return drawing.recipe && drawing.recipe->zooms ? painted.w / drawing.recipe->size.w : 1;
}

/// Else another thread paints it now. In pixels.
static bool isModelReady(const Drawing& drawing, const std::string& model, const Tones& tones, int width, int height) {
    auto& job = modelJobs()[{&drawing, &tones, model, width, height}];
    if (!job) {
        job = jobOf(drawing, model, tones, width, height);
        if (!job) return true;
        const auto ifWanted = [job = std::weak_ptr(job)](const auto& act) {
            if (const auto wanted = job.lock()) act(*wanted);  // else it was dropped while others were painted
        };
        inBackground(
            ownerKey("models"), [=] { ifWanted([](ModelJob& job) { job.run(); }); },
            [=] { ifWanted([](ModelJob& job) { job.isReady = true; }); });
    }
    // dropPreparedModels() goes by this, so a frame that waits for its model has to keep asking.
    job->askedAt = stepCount();
    return job->isReady;
}

/// In pixels of that density.
static bool areModelsReady(const Drawing& drawing, const Recipe& recipe, const Tones& tones, Rect whole, float density, int depth = 0) {
    // Below, the call stands left of `&& ready`, so it is made even after another model was not
    // ready: the jobs are begun together, and askedAt is renewed for each.
    bool ready = true;
    for (const Part& part : recipe.parts) {
        const Tones* own = part.tone.empty() ? nullptr : findTones(part.tone);
        const Tones& used = own ? *own : tones;
        const Rect box = boxOf(part, whole);
        const auto inner = innerRecipe(part, signIn(drawing.symbol), box);
        const Part* model = part.kind == Part::Model ? &part : inner ? inner->model : nullptr;
        const Rect& shown = inner ? inner->box : box;
        if (model)
            ready =
                isModelReady(drawing, model->text, used, int(std::lround(shown.w * density)), int(std::lround(shown.h * density))) && ready;
        else if (inner && inner->recipe && depth < deepest)
            ready = areModelsReady(drawing, *inner->recipe, used, shown, density, depth + 1) && ready;
    }
    return ready;
}

/// Only a model takes long to paint, whether it stands alone or on a medal.
bool readyToPaint(const Drawing& drawing, Size painted, float density) {
    if (!drawing.recipe) return true;
    const float zoom = zoomOf(drawing, painted);
    return areModelsReady(drawing, *drawing.recipe, drawing.tones, {0, 0, painted.w / zoom, painted.h / zoom}, density * zoom);
}

const std::vector<Rect>* frameBody(std::string_view name) {
    struct Body {
        std::vector<Rect> bands;
        bool isKnown = false;
    };
    // Kept by the drawing's address, so it is emptied when the tables are read anew, as
    // modelJobs() is. Work under way holds its own pointer to the Body. A null result means not
    // known yet, and a later call may have it.
    static auto& bodies = *new std::map<const Drawing*, std::shared_ptr<Body>>;
    static int generation = tableGeneration();
    if (std::exchange(generation, tableGeneration()) != tableGeneration()) bodies.clear();
    const Drawing& drawing = findDrawing(stemOf(name));
    std::shared_ptr<Body>& body = bodies[&drawing];
    if (!body) {
        body = std::make_shared<Body>();
        const Part* part = drawing.recipe && !drawing.recipe->parts.empty() ? &drawing.recipe->parts.front() : nullptr;
        // A size of 1 by 1 will do, as the job is used for building the mesh and is not painted.
        if (const auto job = part && part->kind == Part::Model ? jobOf(drawing, part->text, drawing.tones, 1, 1) : nullptr) {
            inBackground(
                ownerKey("models"), [job, body] { body->bands = bandsOf(buildModel(*job->art, *job->model, job->look)); },
                [body] { body->isKnown = true; }, true);
        } else {
            // Without a model the whole frame is one band, moved so that the foot is the origin,
            // as it is for a model's bands.
            const Vec2 foot = frameFoot(name);
            const Size size = drawing.size;
            *body = {{{-foot.x * size.w, -foot.y * size.h, size.w, size.h}}, true};
        }
    }
    return body->isKnown ? &body->bands : nullptr;
}

void dropPreparedModels(uint64_t unaskedSince) {
    // Also drops the empty entries left for names without a model.
    std::erase_if(modelJobs(), [&](const auto& each) { return !each.second || each.second->askedAt < unaskedSince; });
}

Picture paintDrawing(const Drawing& drawing, Size painted, float density, const std::function<Cell(int, int)>& place) {
    const float zoom = zoomOf(drawing, painted);
    const Rect whole{0, 0, painted.w / zoom, painted.h / zoom};
    // One pixel more for the smoothed edge; a cut recipe gets no room around it.
    const int around =
        drawing.recipe && !drawing.recipe->cut ? int(std::ceil(bleedOf(*drawing.recipe, whole, whole) * density * zoom)) + 1 : 0;
    const float bleed = around / density;
    const int width = int(std::lround(painted.w * density)) + 2 * around, height = int(std::lround(painted.h * density)) + 2 * around;
    if (isLargeModel(drawing, width, height)) return paintLargeModel(drawing, painted, width, height, place);
    const Cell cell = place(width, height);
    // The sheet is in the recipe's own points: a zoom of 2 halves the bleed and doubles the
    // density, which leaves the pixels the same.
    Sketch sketch{.sheet = {width, height, {whole.w, whole.h}, bleed / zoom, density * zoom}};
    Sketcher sketcher(sketch, drawing);
    if (drawing.recipe) sketcher.draw(*drawing.recipe, drawing.tones, whole);
    const auto silhouette = std::make_shared<Silhouette>(sketcher.silhouette());
    // From here on the sketcher refers to a sketch that was moved away and must not draw any more.
    beginPicture(std::move(sketch), cell, silhouette);
    Picture picture{.texture = cell.texture, .uv = cell.uv(), .size = painted, .bleed = bleed, .hold = silhouette};
    if (const Rect solid = drawing.recipe ? solidPart(*drawing.recipe, whole, drawing.tones) : Rect{}; solid.w > 0) {
        const Size all{painted.w + 2 * bleed, painted.h + 2 * bleed};
        // In parts of the area with its bleed, from the bottom up: without bleed or zoom, a box
        // from 10 to 80 in a height of 100 begins at 1 - 0.8 = 0.2.
        picture.solid = {(bleed + solid.x) / all.w, 1 - (bleed + solid.y + solid.h) / all.h, solid.w / all.w, solid.h / all.h};
    }
    if (drawing.recipe && (drawing.recipe->stretchX || drawing.recipe->stretchY)) {
        // With ends of 12, a width of 28 leaves a centre of 4 from 12 on. A direction too short
        // for both ends has no fixed ends, and its centre is the whole length.
        const float end = stiff(*drawing.recipe, painted);
        const bool x = drawing.recipe->stretchX && painted.w > 2 * end, y = drawing.recipe->stretchY && painted.h > 2 * end;
        picture.centre = {x ? end : 0, y ? end : 0, x ? painted.w - 2 * end : painted.w, y ? painted.h - 2 * end : painted.h};
    }
    return picture;
}
}  // namespace engine
