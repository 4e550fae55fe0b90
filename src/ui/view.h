// A screen as one object: a layout that owns its state and handlers, and ends with its window.
//
//   class DamageRewardView : public View {
//   public:
//       DamageRewardView() : View("SMGui05.17", "SMGui0515Table.DamageRewardLayer") {
//           on("SMGui0517_02", &DamageRewardView::claimAll);            // the layout's tap="SMGui0517_02"
//           fill(GetWorldBossRewardCallBack, &DamageRewardView::paid);  // an answer's slot, while this is open
//       }
//       void refresh() override;  // shows all data, from the records
//       …
//   };
//   void SMGui0515_05() { openView<DamageRewardView>(); }
//
// Functions can be given as members of the view or as lambdas. They may leave out their last parameters, or all of
// them. Everything that the constructor sets up is active whenever the view is on the screen, also when a cached view
// returns. Nothing has to be undone when the view closes.
#pragma once

#include "engine/layout.h"
#include "engine/widgets.h"
#include "net/replies.h"
#include "runtime/slot.h"
#include "ui/window_stack.h"

class NetAbstract;

class View : public Layout {
public:
    // Creates a scene, a tab, a bar or a part of another view. It blocks only those touches that its layout blocks. It
    // is put on the window stack only if it covers everything behind it.
    explicit View(const std::string& layout);
    // Creates a window, which blocks all touches behind it and stands on the window stack as `stackName`. The return
    // key calls `close` unless `canClose` is false. So does a cross with `close=""` in the layout.
    View(const std::string& layout, const std::string& stackName, bool canClose = true);
    ~View() override;

    // Shows all data anew. Called each time the view appears on the screen, after `opened`.
    virtual void refresh() {}
    virtual void close() { remove(); }
    // True if the view is on the screen or belongs to a scene that is about to open.
    bool isOpen() const { return onScreen() || (parent() && !hasLeft); }

    // ---- Taps, and calls from timelines. A handler is looked up in the views around the tapped node, from the inside
    // out, and then in the global table.

    // Registers a handler. `call` takes no argument, the tapped node's tag as an `int`, or the node as a `Node&` or
    // `Button&`.
    template <class Call>
    void on(const std::string& handler, Call call) {
        handlers[handler] = [this, call](Node& sender) mutable {
            if constexpr (takes<Call, int>) invoke(call, sender.tag);
            else if constexpr (takes<Call, Node>) invoke(call, sender);
            else if constexpr (takes<Call, Button>) invoke(call, dynamic_cast<Button&>(sender));
            else invoke(call);
        };
    }
    // Registers a handler for a button in a table's row. `call` takes `(int row, Node& sender)`; rows count from 1.
    template <class Call>
    void onRow(const std::string& handler, Call call) {
        handlers[handler] = [this, call](Node& sender) mutable {
            if (const int row = rowOf(sender)) invoke(call, row, sender);
        };
    }

    // ---- Reacting to the server's answers, to changed records and to time

    // Sets the callback for one of the server's answers while the view is open. Setting the same callback again
    // replaces this view's function.
    template <class... Arguments, class Call>
    void fill(Slot<Arguments...>& slot, Call call) {
        slot.fill(*this, [this, call](const Arguments&... arguments) mutable { invoke(call, arguments...); });
    }
    // Refreshes the view when a record of `unit` has changed. A unit is one part of the player's data, such as the
    // heroes. The view is refreshed once, in the next frame, however many records have changed.
    void watch(const NetAbstract& unit) { addWatch(unit, nullptr); }
    template <class Call>
    void watch(const NetAbstract& unit, Call call) {  // calls `call`, not `refresh`, when a record of the unit changes
        addWatch(unit, whileOpen(call));
    }
    // Calls `call` when the view opens and then every `seconds`, for example for a countdown. Use `after`, `every` and
    // `play` for what needn't start again when a cached view returns. They end with the view, so their lambdas may hold
    // `this`.
    template <class Call>
    void repeatEvery(double seconds, Call call) {
        addRepeat(seconds, whileOpen(call));
    }
    // Wraps a function that is passed to something that may outlive the view, such as a question or another window.
    // Once the view has closed, the wrapped function does nothing: `showEnterTip(text, {}, whileOpen(&ShopView::buy))`.
    template <class Call>
    auto whileOpen(Call call) {
        return [self = std::weak_ptr(existence), call](auto&&... given) mutable {
            if (auto view = openOne(self)) view->invoke(call, given...);
        };
    }

    // ---- Tables, tabs and positions

    // Fills a <table> and keeps its scroll position. `fillRow` takes `(Node& node, int row)`.
    template <class Call>
    void showRows(const std::string& table, size_t count, Call fillRow) {
        loadRows(table, int(count), [this, fillRow](Node& node, int row) mutable { invoke(fillRow, node, row); });
    }
    // Empties a table, so that the next `showRows` begins at its top. Used before another tab's rows are shown.
    void clearRows(const std::string& table) { loadRows(table, 0, nullptr); }
    // Selects one of the buttons NAME1, NAME2 … and deselects the others.
    void selectTab(const std::string& tabs, int chosen);
    // Returns the middle of a member in the scene's coordinates, where the tutorial's finger points.
    Vec2 middleOf(const std::string& member) const { return child(member)->boundsInScene().centre(); }

    // Returns the view that opened last among those for which `fits` returns true. `findView` finds a view by its class
    // with it.
    static std::shared_ptr<View> latest(bool (*fits)(const View*));
    // An empty `Ref` to a view has no substitute object, so using it is an error.
    static constexpr bool WITHOUT_STAND_IN = true;

protected:
    // Puts a tab or a scene on the window stack, although it isn't a window.
    void stackAs(const std::string& name, bool canClose = true);
    // Keeps a view that blocks touches off the window stack. The return key does nothing while it is open.
    void stayOffStack() { staysOffStack = true; }
    virtual void opened() {}  // called each time the view has appeared: sends first requests, starts opening timelines
    virtual void closed() {}  // called each time the view has left the screen, by `close` or with its scene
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
    static int rowOf(const Node& sender);  // the row of a table that holds the node; 0 outside of tables
    void cameOnScreen();
    void leftScreen();
    void addWatch(const NetAbstract& unit, std::function<void()> call);
    void addRepeat(double seconds, std::function<void()> call);
    void loadRows(const std::string& table, int count, std::function<void(Node&, int)> fillRow);

    struct Watch {
        const uint64_t* changes;
        uint64_t seen;
        std::function<void()> call;  // called when a watched record has changed; if empty, `refresh` is called
    };
    std::vector<Watch> watchedUnits;
    std::string nameOnStack;
    bool closesByKey = true, staysOffStack = false, hasLeft = false;
    // Shows whether the view still exists. `weak_from_this` doesn't work in a constructor.
    std::shared_ptr<View*> existence = std::make_shared<View*>(this);
};

// Returns the open view of that class: the latest if there are several, nothing if there is none.
template <class T>
std::shared_ptr<T> findView() {
    return std::static_pointer_cast<T>(View::latest([](const View* view) { return !!dynamic_cast<const T*>(view); }));
}

template <class T>
void closeView() {
    if (std::shared_ptr<View> view = findView<T>()) view->close();
}

// Shows a view over the running scene, at the `z` that the view has set, or else among the windows. Several views of
// one class may be open. To put a view into another node, use `parent->add(make<T>(…))`.
void showView(const std::shared_ptr<View>& view);

// Shows a view of which only one may be open. An open one is removed first.
template <class T, class... Arguments>
std::shared_ptr<T> openView(Arguments&&... arguments) {
    NodeGuard guard;
    if (auto old = findView<T>()) old->remove();
    auto view = make<T>(std::forward<Arguments>(arguments)...);
    showView(view);
    return view;
}
