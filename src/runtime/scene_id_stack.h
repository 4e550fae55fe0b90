// The names of the scenes that led to the current one. The latest is on top.
#pragma once

#include "host/log.h"
#include "runtime/declared.h"

struct SceneIdStack {
    std::vector<std::string> stack;

    void push(const std::string& name) {
        if (name.empty()) return;
        stack.push_back(name);
        dlog("压入：%s", name.c_str());
    }
    std::optional<std::string> pop() {
        if (stack.empty()) return {};
        std::string name = std::move(stack.back());
        stack.pop_back();
        dlog("弹出：%s", name.c_str());
        return name;
    }
    std::string top() const { return stack.empty() ? "nil" : stack.back(); }
    void popToHomeScene() { stack = {"win02a"}; }
    void log() const {
        dlog("------ 当前场景栈：");
        for (auto name = stack.rbegin(); name != stack.rend(); ++name) dlog("------ %s", name->c_str());
    }
};
inline Declared<SceneIdStack> g_SceneIdStack;
