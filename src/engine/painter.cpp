// Collects triangles that use the same texture and passes them to SDL's renderer in one call. All colours are
// multiplied by their opacity. So a glow is simply a colour with opacity 0, and needs no separate call.
#include "engine/painter.h"

#include <SDL.h>

#include "engine/atlas.h"

namespace {
// The same two factors serve colour and alpha, so the alpha in a layer builds up by the same rule
// as its colours and the layer can later be drawn like any other premultiplied picture.
SDL_BlendMode blendMode(SDL_BlendFactor source, SDL_BlendFactor target) {
    return SDL_ComposeCustomBlendMode(source, target, SDL_BLENDOPERATION_ADD, source, target, SDL_BLENDOPERATION_ADD);
}

// The source is added as it is, because `ink` has already multiplied it by its alpha. With alpha 0
// nothing is taken from the target, so the colour is purely added.
const SDL_BlendMode OVER = blendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
// Gives source * target + target * (1 - alpha). As the source is premultiplied, white leaves the
// target unchanged at any opacity.
const SDL_BlendMode MULTIPLY = blendMode(SDL_BLENDFACTOR_DST_COLOR, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
// This and the next mode ignore the source's colour: they only scale what the target already
// holds, by the source's alpha or by the rest of it.
const SDL_BlendMode KEEP_COVERED = blendMode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA);
const SDL_BlendMode KEEP_FREE = blendMode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);

// Multiplies two fractions stored as 0 to 255, rounding to the nearest. 255 acts as exactly 1, so
// times(255, x) is x, and times(128, 128) is 64.
uint8_t times(int a, int b) { return uint8_t((a * b + 127) / 255); }

Colour times(Colour a, Colour b) { return {times(a.r, b.r), times(a.g, b.g), times(a.b, b.b), times(a.a, b.a)}; }

// The weights add up to 256, so white stays 255 and the sum can't overflow a byte. Alpha is kept.
Colour greyed(Colour c) {
    auto light = uint8_t((c.r * 77 + c.g * 151 + c.b * 28) / 256);
    return {light, light, light, c.a};
}

// Without an overlap the result has no width or height, and clips nested in an empty one stay
// empty, too.
SDL_Rect common(const SDL_Rect& a, const SDL_Rect& b) {
    SDL_Rect both;
    if (!SDL_IntersectRect(&a, &b, &both)) return {a.x, a.y, 0, 0};
    return both;
}
}  // namespace

// Corners and indices pile up over the whole frame. Those from `firstCorner` and `firstIndex` on
// are pending: they belong to the current `texture` and `blend` and to the top of `clips` and
// `targets`. So `flush` must run before any of these four changes.
struct Painter::State {
    SDL_Renderer* renderer = nullptr;
    SDL_Rect frame{};
    std::vector<SDL_Rect> clips;  // the nested clipping rectangles; the first one is the whole frame
    // Layer textures are kept from frame to frame. The first `usedLayers` of them have been handed
    // out in this frame and must not be replaced before `show` has run.
    std::vector<std::shared_ptr<SDL_Texture>> layers;
    size_t usedLayers = 0;
    // The layers being drawn into, the innermost last; while it is empty, drawing goes to the
    // window.
    std::vector<SDL_Texture*> targets;

    SDL_Texture* texture = nullptr;
    SDL_BlendMode blend = OVER;
    std::vector<SDL_Vertex> corners;
    std::vector<int> indices;  // the triangles, as numbers of corners from the start of the batch

    // The frame's drawing commands in their order. They are sent to the renderer at the end of the frame, after all new
    // pictures have been copied into their textures. Changing a texture between drawing commands would make the
    // graphics device wait.
    struct Batch {
        SDL_Texture* texture;
        SDL_BlendMode blend;
        // Both ranges exclude their end. `corner` and `index` count from the start of the frame,
        // but the values in `indices` count from `corner`.
        size_t corner, cornersEnd, index, indicesEnd;
        SDL_Rect clip;
        SDL_Texture* target;
        bool clears;  // true if the target picture is cleared before these commands draw into it
    };
    std::vector<Batch> batches;
    size_t firstCorner = 0, firstIndex = 0;  // where the corners and indices of the latest batch begin

    // Without new triangles no batch is made, so changing the texture or clip several times in a
    // row costs no drawing calls.
    void flush() {
        if (indices.size() == firstIndex) return;
        add(false);
    }
    // Unlike `flush`, this records a batch even without triangles, which `beginLayer` needs for
    // clearing.
    void add(bool clears) {
        SDL_Texture* target = targets.empty() ? nullptr : targets.back();
        batches.push_back(
            {texture, blend, firstCorner, corners.size(), firstIndex, indices.size(), clips.back(), target, clears});
        // After a batch of one rectangle, with 4 corners and 6 indices, these become 4 and 6, and
        // the next rectangle's indices start from 0 again.
        firstCorner = corners.size();
        firstIndex = indices.size();
    }

    void show() {
        // Creating a texture switches texturing off. Without shaders SDL switches it on again only after drawing a
        // plain shape, such as this point.
        SDL_RenderDrawPoint(renderer, 0, 0);
        SDL_Texture* target = nullptr;
        for (const Batch& batch : batches) {
            // The target comes before the clip, because switching the target in SDL also changes
            // the clipping in force.
            if (batch.target != target) SDL_SetRenderTarget(renderer, target = batch.target);
            SDL_RenderSetClipRect(renderer, &batch.clip);
            if (batch.clears) {
                // Layers start fully transparent. SDL clears the whole target whatever the clip,
                // so nothing of a reused layer's old picture remains.
                SDL_SetRenderDrawColor(renderer, 0, 0, 0, 0);
                SDL_RenderClear(renderer);
            }
            // A batch that only clears has no triangles, and its `index` may lie at the end of
            // `indices`, where no element can be addressed.
            if (batch.index == batch.indicesEnd) continue;
            // The blend mode is a property of the texture in SDL, and the same texture may appear
            // in batches with different modes, so it is set for each one.
            if (batch.texture) SDL_SetTextureBlendMode(batch.texture, batch.blend);
            SDL_RenderGeometry(renderer, batch.texture, &corners[batch.corner], int(batch.cornersEnd - batch.corner),
                               &indices[batch.index], int(batch.indicesEnd - batch.index));
        }
        if (target) SDL_SetRenderTarget(renderer, nullptr);
        SDL_RenderSetClipRect(renderer, nullptr);
        batches.clear(), corners.clear(), indices.clear();
        firstCorner = firstIndex = 0;
    }

    // Call this before adding corners: `flush` gives all pending corners to the old texture.
    void use(SDL_Texture* wanted, SDL_BlendMode mode) {
        if (wanted == texture && mode == blend) return;
        flush();
        texture = wanted;
        blend = mode;
    }

    // Returns false if the corners from `first` on lie outside the visible area. They are then removed, so that they
    // aren't drawn.
    bool keepVisible(size_t first) {
        const SDL_Rect& clip = clips.back();
        // Compares the box around the corners, so a turned shape may be kept although it misses
        // the clip. Merely touching an edge counts as outside. Without corners the limits stay
        // infinite and the result is false.
        float left = INFINITY, right = -INFINITY, top = INFINITY, bottom = -INFINITY;
        for (size_t i = first; i < corners.size(); ++i) {
            SDL_FPoint p = corners[i].position;
            left = std::min(left, p.x), right = std::max(right, p.x);
            top = std::min(top, p.y), bottom = std::max(bottom, p.y);
        }
        if (left < float(clip.x + clip.w) && right > float(clip.x) && top < float(clip.y + clip.h) &&
            bottom > float(clip.y))
            return true;
        // Callers add indices only after this check, so no index refers to the removed corners.
        corners.resize(first);
        return false;
    }

    // Splits a convex shape into triangles that share its first corner: four corners give 0 1 2
    // and 0 2 3. If the batch starts at corner 100 and the shape at 104, these become 4 5 6 and 4
    // 6 7. Fewer than three corners give no triangle.
    void fan(size_t first) {
        if (!keepVisible(first)) return;
        for (size_t i = first + 2; i < corners.size(); ++i)
            indices.insert(indices.end(), {int(first - firstCorner), int(i - 1 - firstCorner), int(i - firstCorner)});
    }
};

namespace {
SDL_FPoint pixel(const Transform& transform, Vec2 at) {
    Vec2 p = transform.apply(at);
    return {float(p.x), float(p.y)};
}

// Grey is applied before the tint, so a grey node can still be tinted. `paint.tint.a` carries the
// opacity: a red of 255 at opacity 128 becomes 128 with alpha 128, or with alpha 0 for Blend::Add.
SDL_Color ink(const Paint& paint, Colour colour) {
    Colour c = times(paint.grey ? greyed(colour) : colour, paint.tint);
    return {times(c.r, c.a), times(c.g, c.a), times(c.b, c.a), paint.blend == Blend::Add ? uint8_t(0) : c.a};
}

// Blend::Add needs no mode of its own, since its alpha of 0 makes OVER add. So glowing and normal
// pictures can share a batch.
SDL_BlendMode mode(const Paint& paint) { return paint.blend == Blend::Multiply ? MULTIPLY : OVER; }

// A white area in the atlas. Plain colours use it, so they can be drawn in the same call as the pictures around them.
const Region& white() {
    if (auto region = atlas().find("white")) return *region;
    auto surface = SDL_CreateRGBSurfaceWithFormat(0, 4, 4, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(surface, nullptr, 0xffffffff);
    const Region& region = atlas().add("white", surface);
    SDL_FreeSurface(surface);
    return region;
}
}  // namespace

Painter::Painter() : state(std::make_shared<State>()) {}

void Painter::begin(SDL_Renderer* renderer, Size design, Size pixels) {
    State& s = *state;
    s.renderer = renderer;
    s.frame = {0, 0, int(pixels.w), int(pixels.h)};
    s.clips = {s.frame};
    // The textures stay for reuse; only the count starts again.
    s.usedLayers = 0;
    now = {};
    // Points start at the lower left, pixels at the upper left, hence the negative height. With a
    // design of 1000 x 500 on 2000 x 1000 pixels, {0, 0} becomes (0, 1000) and {0, 500} becomes
    // (0, 0).
    now.transform = {s.frame.w / design.w, 0, 0, -s.frame.h / design.h, 0, double(s.frame.h)};
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
}

// The order matters: the last triangles become a batch, new pictures reach their textures, and
// only then are the batches drawn.
void Painter::end() {
    state->flush();
    atlas().upload();
    state->show();
    state->texture = nullptr;  // the atlas may free this texture before the next frame
    atlas().endFrame();
}

// Returns the previous paint, so that the caller can restore it after the node. Transform, tint,
// opacity and grey build on the parent's values.
Paint Painter::enter(const Node& node) {
    Paint outer = now;
    now.transform = node.toParent().within(now.transform);
    if (node.tint != WHITE) now.tint = times(now.tint, node.tint);
    // Opacities multiply: two nested nodes with 0.5 take 255 to 128 and then to 64. Negative
    // values count as 0.
    if (node.opacity < 1) now.tint.a = uint8_t(std::lround(now.tint.a * std::max(node.opacity, 0.0)));
    now.grey = now.grey || node.grey;
    // The blend replaces the parent's instead of combining with it.
    now.blend = node.blend;
    return outer;
}

void Painter::picture(const Region& region, Rect to, bool flipX, bool flipY, Colour colour) {
    if (!region.texture || now.tint.a == 0) return;
    // A picture divided into bands is drawn piece by piece, each from its own texture.
    if (region.bands) {
        const double row = to.h / region.h;
        for (const Region& band : *region.bands) {
            // The rows that the band and the region share; bands without any are skipped.
            const int top = std::max(band.y, region.y), end = std::min(band.y + band.h, region.y + region.h);
            // Rows count downwards but points upwards, so a piece is placed by the rows beneath
            // it. With bands of 200 and 100 rows drawn 150 points high, the first starts at 50 and
            // the second at 0. Flipped, the first starts at 0.
            const int rowsBelow = flipY ? top - region.y : region.y + region.h - end;
            if (top < end)
                picture({band.texture, region.x, top - band.y, region.w, end - top, band.w, band.h},
                        {to.x, to.y + rowsBelow * row, to.w, (end - top) * row}, flipX, flipY, colour);
        }
        return;
    }
    State& s = *state;
    s.use(region.texture, mode(now));
    float left = float(region.x) / float(region.textureW), right = float(region.x + region.w) / float(region.textureW);
    float top = float(region.y) / float(region.textureH), bottom = float(region.y + region.h) / float(region.textureH);
    // Flipping exchanges the texture's edges; the place on the screen stays the same.
    if (flipX) std::swap(left, right);
    if (flipY) std::swap(top, bottom);
    SDL_Color shade = ink(now, colour);
    const Transform& t = now.transform;
    SDL_FPoint corner = pixel(t, {to.x, to.y});
    // The sides as pixel vectors, without the transform's offset. One transformed corner plus
    // these gives the other three, also for turned nodes.
    SDL_FPoint along{float(t.a * to.w), float(t.b * to.w)}, up{float(t.c * to.h), float(t.d * to.h)};
    size_t first = s.corners.size();
    s.corners.insert(s.corners.end(), {{corner, shade, {left, bottom}},
                                       {{corner.x + along.x, corner.y + along.y}, shade, {right, bottom}},
                                       {{corner.x + along.x + up.x, corner.y + along.y + up.y}, shade, {right, top}},
                                       {{corner.x + up.x, corner.y + up.y}, shade, {left, top}}});
    s.fan(first);
}

void Painter::fill(Rect rect, Colour colour) {
    fill({{rect.x, rect.y}, {rect.x + rect.w, rect.y}, {rect.x + rect.w, rect.y + rect.h}, {rect.x, rect.y + rect.h}},
         colour);
}

// The corners must go round a convex shape in order, as `fan` requires.
void Painter::fill(const std::vector<Vec2>& convex, Colour colour) {
    const Region& spot = white();
    state->use(spot.texture, mode(now));
    // All corners use this one point, two pixels inside the white area, so smoothing doesn't mix
    // in neighbouring pictures.
    SDL_FPoint middle{float(spot.x + 2) / float(spot.textureW), float(spot.y + 2) / float(spot.textureH)};
    SDL_Color shade = ink(now, colour);
    size_t first = state->corners.size();
    for (Vec2 at : convex) state->corners.push_back({pixel(now.transform, at), shade, middle});
    state->fan(first);
}

// Every three corners form a triangle of their own, each corner with its own colour. `in` is a
// fraction of the region, counted from its upper left.
void Painter::triangles(const Region& region, const std::vector<Corner>& corners) {
    if (!region.texture) return;
    State& s = *state;
    s.use(region.texture, mode(now));
    size_t first = s.corners.size();
    for (auto& corner : corners)
        s.corners.push_back({pixel(now.transform, corner.at),
                             ink(now, corner.colour),
                             {float(region.x + corner.in.x * region.w) / float(region.textureW),
                              float(region.y + corner.in.y * region.h) / float(region.textureH)}});
    // The triangles are kept or dropped together, by the box around them all.
    if (!s.keepVisible(first)) return;
    for (size_t i = first; i < s.corners.size(); ++i) s.indices.push_back(int(i - s.firstCorner));
}

// Clips are upright boxes in pixels, so for a turned node the clip is the box around the turned
// rectangle. Each call needs a matching `popClip`.
void Painter::pushClip(Rect rect) {
    SDL_FPoint low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (Vec2 at : {Vec2{rect.x, rect.y}, Vec2{rect.x + rect.w, rect.y}, Vec2{rect.x, rect.y + rect.h},
                    Vec2{rect.x + rect.w, rect.y + rect.h}}) {
        SDL_FPoint p = pixel(now.transform, at);
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    SDL_Rect box{int(std::lround(low.x)), int(std::lround(low.y)), 0, 0};
    // Rounds both edges rather than the width, so clips that share an edge leave no gap. From 10.4
    // to 20.6 gives 10 to 21, a width of 11, where rounding the width would give 10.
    box.w = int(std::lround(high.x)) - box.x;
    box.h = int(std::lround(high.y)) - box.y;
    state->flush();
    state->clips.push_back(common(state->clips.back(), box));
}

void Painter::popClip() {
    state->flush();
    state->clips.pop_back();
}

void Painter::beginLayer() {
    State& s = *state;
    int w = 0, h = 0;
    // If no layer is left to reuse, the size stays 0 x 0 and a new one is created below.
    if (s.usedLayers < s.layers.size()) SDL_QueryTexture(s.layers[s.usedLayers].get(), nullptr, nullptr, &w, &h);
    if (w != s.frame.w || h != s.frame.h) {
        // After a change of the frame's size this drops the unsuitable layer and those after it.
        // None of them is in use in this frame, so no recorded batch points to them.
        s.layers.resize(s.usedLayers);
        s.layers.emplace_back(
            SDL_CreateTexture(s.renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, s.frame.w, s.frame.h),
            SDL_DestroyTexture);
    }
    // The pending triangles still belong to the outer target and must be recorded before the new
    // one is pushed.
    s.flush();
    s.targets.push_back(s.layers[s.usedLayers++].get());
    s.add(true);
}

// The returned region covers the whole frame. Its texture gets its content only when `end` replays
// the batches, and the next frame may reuse it, so it must be drawn with `layer` within this
// frame.
Region Painter::endLayer() {
    State& s = *state;
    SDL_Texture* done = s.targets.back();
    s.flush();
    s.targets.pop_back();
    return {done, 0, 0, s.frame.w, s.frame.h, s.frame.w, s.frame.h};
}

// Works directly in pixels and ignores the current transform, tint and blend, as these were
// applied when the layer was filled. The current clip still holds, so the two Keep modes change
// nothing outside it.
void Painter::layer(const Region& layer, Use use) {
    state->use(layer.texture, use == Use::Draw ? OVER : use == Use::KeepCovered ? KEEP_COVERED : KEEP_FREE);
    auto w = float(layer.w), h = float(layer.h);
    size_t first = state->corners.size();
    SDL_Color plain{255, 255, 255, 255};
    state->corners.insert(
        state->corners.end(),
        {{{0, 0}, plain, {0, 0}}, {{w, 0}, plain, {1, 0}}, {{w, h}, plain, {1, 1}}, {{0, h}, plain, {0, 1}}});
    state->fan(first);
}

double Painter::pixelsPerPoint(double stretch) const {
    const Transform& t = now.transform;
    // The root of the determinant is the mean scale, whatever the rotation or mirroring: scales of
    // 2 and 8 give 4.
    return sharpScale(std::sqrt(std::abs(t.a * t.d - t.b * t.c)) * stretch);
}

// Moves a point to the nearest whole pixel and returns it in the node's own points. At 2 pixels
// per point, 10.3 becomes pixel 20.6, then 21, and so 10.5. At angles other than quarter turns the
// point stays as it is.
Vec2 Painter::onPixel(Vec2 at) const {
    const Transform& t = now.transform;
    constexpr double NONE = 1e-9;  // the rounding error when a node is turned by 90 degrees
    bool upright = std::abs(t.b) + std::abs(t.c) < NONE || std::abs(t.a) + std::abs(t.d) < NONE;
    if (!upright) return at;
    Vec2 p = t.apply(at);
    return t.inverse().apply({std::round(p.x), std::round(p.y)});
}
