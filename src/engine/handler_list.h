// An ordered list of operations to run when something happens: what a button does when clicked, what
// follows when a tween has finished. Templates bind them by name, code binds them as Operations:
//
//   onClick="UIDefaultConfirm.OnClick_YES"     the nearest: on the object, above it, or in the template
//   onClick="Panel/List:UIList.Refresh"        that of the object at a path
//   onClick="Actions/ChangeLanguage.Execute"   that of an asset
//   onClick.Add(Bind<&UITitle::Begin>(this));
//
// Several handlers stand between commas.
#pragma once

#include "engine/callback.h"
#include "engine/class_info.h"

class HandlerList {
public:
    void Add(Callback<void()> operation) { entries.push_back({{}, nullptr, std::move(operation)}); }
    // In place of all others.
    void Set(Callback<void()> operation);
    void Clear() { entries.clear(); }
    bool isEmpty() const { return entries.empty(); }

    // Runs all, in order, as the list stood when it began; those whose owner is gone are skipped.
    void Execute() const;

private:
    friend bool ReadField(std::string_view text, HandlerList& field, FieldContext& context);
    friend void CloneField(const HandlerList& from, HandlerList& to);

    struct Entry {
        Ref<Object> target; // with `handler`, when a template bound it
        const HandlerInfo* handler;
        Callback<void()> operation; // else
    };
    std::vector<Entry> entries;
};

bool ReadField(std::string_view text, HandlerList& field, FieldContext& context);
// The copy has what the template bound; what code added stays with the original alone.
void CloneField(const HandlerList& from, HandlerList& to);
