// A screen as one object: a layout that owns its state and handlers, and ends with its window.
//
//   class DestinyView : public View {
//   public:
//       explicit DestinyView(int64_t hero) : View("QVGui06.03", "gui0603Table.gamelayer"), hero(hero) {
//           on("QVMenu06_31", &DestinyView::drawAnew);  // the layout's tap="QVMenu06_31"
//           fill(handleRefine, &DestinyView::drawn);     // the answer's slot, for as long as this view is open
//       }
//       void refresh() override;  // all that is shown, from the records
//       …
//   };
//   void gui0603Init(int64_t hero) { openView<DestinyView>(hero); }
//
// Wherever a function is asked for, a member of the view or a lambda will do, and it may leave out the last of its
// parameters, or all. What a constructor sets up holds whenever the view is on the screen, also when a cached one comes
// back. Nothing has to be undone on leaving.
#pragma once

#include "engine/layout.h"
#include "engine/widgets.h"
#include "net/replies.h"
#include "runtime/slot.h"
#include "ui/window_stack.h"

class NetAbstract;

class View : public Layout {
public:
    // A scene, a tab, a bar or a part of another view. It blocks only what its layout blocks, and stands on the window
    // stack only if that is everything behind it.
    explicit View(const std::string& layout);
    // A window: nothing behind it reacts, and it stands on the stack under that name. The return key, unless `canClose`
    // is false, and a cross with `close=""` call `close`.
    View(const std::string& layout, const std::string& stackName, bool canClose = true);
    ~View() override;

    // Shows everything from the records. Called each time the view comes onto the screen, after `opened`.
    virtual void refresh() {}
    virtual void close() { remove(); }
    // On the screen, or part of a scene that is still to come.
    bool isOpen() const { return onScreen() || (parent() && !hasLeft); }

    // ---- Taps, and calls from timelines. They ask the views around their sender, from the inside, and then the global
    // table.

    // The function takes nothing, the sender's tag as an `int`, or the sender as a `Node&` or `Button&`.
    template <class Call>
    void on(const std::string& handler, Call call) {
        handlers[handler] = [this, call](Node& sender) mutable {
            if constexpr (takes<Call, int>) invoke(call, sender.tag);
            else if constexpr (takes<Call, Node>) invoke(call, sender);
            else if constexpr (takes<Call, Button>) invoke(call, dynamic_cast<Button&>(sender));
            else invoke(call);
        };
    }
    // For a button in a row of a table. The function takes `(int row, Node& sender)`; rows count from 1.
    template <class Call>
    void onRow(const std::string& handler, Call call) {
        handlers[handler] = [this, call](Node& sender) mutable {
            if (const int row = rowOf(sender)) invoke(call, row, sender);
        };
    }

    // ---- Answers, changes and time

    // Filling the same slot again, say just before a request, replaces this view's function.
    template <class... Arguments, class Call>
    void fill(Slot<Arguments...>& slot, Call call) {
        slot.fill(*this, [this, call](const Arguments&... arguments) mutable { invoke(call, arguments...); });
    }
    // `watch(GetBasicInfo())`: refreshes in the frame after a record of that unit has changed, once however many did.
    void watch(const NetAbstract& unit) { addWatch(unit, nullptr); }
    template <class Call>
    void watch(const NetAbstract& unit, Call call) {  // calls that instead
        addWatch(unit, whileOpen(call));
    }
    // Calls it on opening and then every so many seconds: countdowns. `after`, `every` and `play` serve for what
    // needn't come back; they end when the view leaves, so their lambdas may hold `this`.
    template <class Call>
    void repeatEvery(double seconds, Call call) {
        addRepeat(seconds, whileOpen(call));
    }
    // For a function that is handed to what may outlive the view, such as a question or another window. Once the view
    // has closed it does nothing: `showEnterTip(text, {}, whileOpen(&ShopView::buy))`.
    template <class Call>
    auto whileOpen(Call call) {
        return [self = std::weak_ptr(existence), call](auto&&... given) mutable {
            if (auto view = openOne(self)) view->invoke(call, given...);
        };
    }

    // ---- What most screens show

    // Loads a <table> anew, at the place to which it was scrolled. The function takes `(Node& node, int row)`.
    template <class Call>
    void showRows(const std::string& table, size_t count, Call fillRow) {
        loadRows(table, int(count), [this, fillRow](Node& node, int row) mutable { invoke(fillRow, node, row); });
    }
    // Empties it, so that the next `showRows` begins at its top: before another tab's rows.
    void clearRows(const std::string& table) { loadRows(table, 0, nullptr); }
    // Of the buttons NAME1, NAME2 … that one is selected.
    void selectTab(const std::string& tabs, int chosen);
    // Where the guide points: the middle of a member, in the scene.
    Vec2 middleOf(const std::string& member) const { return child(member)->boundsInScene().centre(); }

    // The open view that `fits` and came last; see `findView`.
    static std::shared_ptr<View> latest(bool (*fits)(const View*));
    static constexpr bool WITHOUT_STAND_IN = true;  // following an empty `Ref` to a view is an error

protected:
    // For a tab or a scene that stands on the window stack without being a window.
    void stackAs(const std::string& name, bool canClose = true);
    // For what keeps touches away and still is no window: the return key waits until it has gone.
    void stayOffStack() { staysOffStack = true; }
    virtual void opened() {}  // each time it comes onto the screen: first requests, opening timelines
    virtual void closed() {}  // each time it has left, by `close` or with its scene
    void tick(double seconds) override;

private:
    template <class Member, class Class>
    static Class* classOf(Member Class::*);
    template <class Call, class Given>
    static constexpr bool takes = std::is_invocable_v<Call&, Given&> || requires(Call call, Given& given) {
        (classOf(call)->*call)(given);
    };
    template <class Call, class... Given>
    void invoke(Call& call, Given&... given) {
        if constexpr (std::is_member_function_pointer_v<Call>) {
            auto* self = static_cast<decltype(classOf(call))>(this);
            callWithFirst(call, self, given...);
        } else {
            callWithFirst(call, given...);
        }
    }

    static std::shared_ptr<View> openOne(const std::weak_ptr<View*>& view);
    static int rowOf(const Node& sender);  // 0 outside of tables
    void cameOnScreen();
    void leftScreen();
    void addWatch(const NetAbstract& unit, std::function<void()> call);
    void addRepeat(double seconds, std::function<void()> call);
    void loadRows(const std::string& table, int count, std::function<void(Node&, int)> fillRow);

    struct Watch {
        const uint64_t* changes;
        uint64_t seen;
        std::function<void()> call;  // none: `refresh`
    };
    std::vector<Watch> watchedUnits;
    std::string nameOnStack;
    bool closesByKey = true, staysOffStack = false, hasLeft = false;
    std::shared_ptr<View*> existence = std::make_shared<View*>(this);  // a constructor can't ask `weak_from_this` yet
};

// The open view of that class, the latest of several; none if there is none.
template <class T>
std::shared_ptr<T> findView() {
    return std::static_pointer_cast<T>(View::latest([](const View* view) { return !!dynamic_cast<const T*>(view); }));
}

template <class T>
void closeView() {
    if (std::shared_ptr<View> view = findView<T>()) view->close();
}

// Puts a view over the running scene, at the `z` that it has given itself, else among the windows. Several of a class
// may then be open. A view that belongs into another node is added like any node: `parent->add(make<T>(…))`.
void showView(const std::shared_ptr<View>& view);

// The same for a view of which there is one at a time: an open one makes room.
template <class T, class... Arguments>
std::shared_ptr<T> openView(Arguments&&... arguments) {
    NodeGuard guard;
    if (auto old = findView<T>()) old->remove();
    auto view = make<T>(std::forward<Arguments>(arguments)...);
    showView(view);
    return view;
}
