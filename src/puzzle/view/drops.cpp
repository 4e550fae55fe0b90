// The animation of falling pieces: they follow their paths, gather speed and settle.
#include "engine/audio.h"
#include "puzzle/view/animations.h"

namespace puzzle {

namespace {

// The speed of the falling pieces. The distance of a fall grows with the power `DROP_WEIGHT` of the time.
constexpr double DROP_PACE = 1.1, DROP_WEIGHT = 1.6;

struct Leg {
    Vec2 from, to;
    double length() const { return (to - from).length(); }
};

std::vector<Leg> legsOf(const Drop& drop) {
    std::vector<Leg> legs;
    auto add = [&](Cell from, Cell to) { legs.push_back({getPointByColRow(from), getPointByColRow(to)}); };
    const std::vector<Cell>& points = drop.path.points;
    for (size_t i = points.size() - 1; i > 0; --i) {
        const Cell upper = points[i], lower = points[i - 1];
        if (lower.portal) {
            const Vec2 in = getPointByColRow(upper), out = getPointByColRow(lower), half{0, BOX / 2};
            legs.insert(legs.end(), {{in, in - half}, {out + half, out}});
        } else if (upper.col != lower.col && upper.row - lower.row > 1) {
            add(upper, {upper.row - 1, lower.col});
            add({upper.row - 1, lower.col}, lower);
        } else {
            add(upper, lower);
        }
    }
    if (drop.istoy) add(points.front(), shifted(points.front(), -1, 0));
    return legs;
}

// The fall of a piece. A new piece is invisible until it comes near `entry`, the height of its column's first cell.
ActionPtr pveDropingAnimationAction(const Drop& drop, std::optional<double> entry) {
    const std::vector<Leg> legs = legsOf(drop);
    double length = 0;
    for (const Leg& leg : legs) length += leg.length();
    return during(drop.path.duringTime / DROP_PACE, [legs, length, entry](Node& piece, double part) {
        double way = std::pow(part, DROP_WEIGHT) * length;
        for (const Leg& leg : legs) {
            if (way < 0 || leg.length() == 0) continue;
            piece.position = leg.from + (leg.to - leg.from) * std::min(1., way / leg.length());
            way -= leg.length();
            const bool entering = entry && &leg == &legs.front();
            piece.opacity = entering ? std::clamp(1.4 - (piece.position.y - *entry) / BOX * 1.6, 0., 1.) : 1;
        }
    });
}

void PvedownMovingNodeInfo(BoardView& view, const Drop& drop, TokenPtr piece, const BoardState& after) {
    const Cell source = drop.path.getLastOne(), goal = drop.path.pointAt(1);
    std::optional<double> entry;
    if (drop.path.isCreate) {
        const ByColumn<int>& tops = drop.path.IsUseSection ? view.level.VertexColMaxRow : view.level.colMaxRow;
        entry = getPointByColRow({tops[size_t(source.col)], source.col}).y;
        piece = view.create(drop.istoy ? Look{{targetIcon(drop.piece.iconIndex)}} : pieceLook(after[goal]), source);
        piece->opacity = 0;
    }
    if (!piece) return;
    const ActionPtr fall = pveDropingAnimationAction(drop, entry);
    Token* const falling = piece.get();  // a plain pointer is safe here, because a piece's actions end with the piece
    if (drop.istoy) {
        auto collect = [&view, falling, goal] {
            pveElementScoreUpLoadAnimate(view, TOY_SCORE, goal);
            view.surroundings.landed(TOY_SCORE);
            elementCollectionS(view, falling->look, falling->position, 0);
        };
        return piece->travel(sequence({fall, call(collect), removeSelf()}));
    }
    view.put(goal, piece);
    piece->travel(fall);
    piece->makeFace("Gape", drop.path.duringTime / DROP_PACE);
    piece->pose(sequence({scaleTo(drop.path.duringTime / DROP_PACE, Vec2{.95, 1.05}), scaleTo(.05, Vec2{1.12, .86}),
                          ease(Ease::BackOut, scaleTo(.16, 1))}));
}

// The cells that a piece leaves, passes and reaches.
Cells cellsOnTheWay(const Drop& drop) {
    const std::vector<Cell>& points = drop.path.points;
    Cells cells;
    for (size_t i = 0; i < points.size(); ++i) {
        const Cell cell = points[i];
        const bool fallenTo = i + 1 < points.size() && !cell.portal;
        cells = cells | area(cell, {fallenTo ? std::max(cell.row, points[i + 1].row - 1) : cell.row, cell.col});
    }
    return cells;
}

double startDrops(BoardView& view, const std::vector<Drop>& drops, const BoardState& after) {
    std::vector<TokenPtr> pieces;  // the falling pieces; all of them leave their cells before the first one arrives
    double longest = 0;
    for (const Drop& drop : drops) {
        pieces.push_back(drop.path.isCreate ? nullptr : view.take(drop.path.getLastOne()));
        longest = std::max(longest, drop.path.duringTime / DROP_PACE);
    }
    for (size_t i = 0; i < drops.size(); ++i) PvedownMovingNodeInfo(view, drops[i], pieces[i], after);
    view.after(longest, [] { playEffect("ZP_drop.mp3"); });
    return longest + .06;
}

}  // namespace

std::vector<Act> fallsOf(BoardView& view, const std::vector<Drop>& drops, const BoardState& after) {
    std::vector<Cells> streams;
    for (const Drop& drop : drops) {
        Cells joined = cellsOnTheWay(drop);
        for (Cells stream : streams)
            if (stream & joined) joined = joined | stream;
        std::erase_if(streams, [joined](Cells stream) { return bool(stream & joined); });
        streams.push_back(joined);
    }
    std::vector<Act> falls;
    for (Cells stream : streams) {
        std::vector<Drop> own;
        std::ranges::copy_if(drops, std::back_inserter(own),
                             [stream](const Drop& drop) { return stream.has(drop.path.pointAt(1)); });
        falls.push_back({stream, [&view, &after, own] { return startDrops(view, own, after); }});
    }
    return falls;
}

}  // namespace puzzle
