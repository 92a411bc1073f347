// A list of handlers, for instance for the click on a button or the end of a tween. Code adds callbacks. Templates name
// a class and one of its HANDLERS, or several of these with commas between them:
//
//   onClick.Add(Bind<&UITitle::Begin>(this));
//   onClick="UIDefaultConfirm.OnClick_YES"     searches for the behaviour: object, parents, then the whole template
//   onClick="Panel/List:UIList.Refresh"        takes the behaviour of the object at this path
//   onClick="Actions/ChangeLanguage.Execute"   takes a data asset
#pragma once

#include "engine/callback.h"
#include "engine/class_info.h"

class HandlerList {
public:
    void Add(Callback<void()> operation) { entries.push_back({{}, nullptr, std::move(operation)}); }
    // Replaces all handlers by this one.
    void Set(Callback<void()> operation);
    void Clear() { entries.clear(); }
    bool isEmpty() const { return entries.empty(); }

    // Calls all handlers in order, except those whose owner has been deleted. If a handler changes the list, that only
    // affects the next call.
    void Execute() const;

private:
    friend bool ReadField(std::string_view text, HandlerList& field, FieldContext& context);
    friend void CloneField(const HandlerList& from, HandlerList& to);

    struct Entry {
        // From a template: the object and its handler.
        Ref<Object> target;
        const HandlerInfo* handler;
        // From code. Then `handler` is `nullptr`.
        Callback<void()> operation;
    };
    std::vector<Entry> entries;
};

bool ReadField(std::string_view text, HandlerList& field, FieldContext& context);
// Copies the handlers that come from a template, but not those that code has added.
void CloneField(const HandlerList& from, HandlerList& to);
