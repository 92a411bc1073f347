/*
 * Turns the handler names in a template into calls, runs them, and copies them to clones.
 * ReadField() splits the text into target and method, and FindTarget() looks up the target among
 * behaviours or assets. An entry holds either a target with its `handler` or an `operation` from
 * code, and Execute() and CloneField() tell them apart by `handler`.
 */
#include "engine/handler_list.h"

#include "engine/data_asset.h"
#include "engine/log.h"
#include "engine/scene_object.h"

#include <algorithm>

void HandlerList::Set(Callback<void()> operation)
{
    entries.clear();
    Add(std::move(operation));
}

void HandlerList::Execute() const
{
    // Iterate over a copy, since a handler may call Add(), Set() or Clear(), which would
    // invalidate the iteration. A handler that is removed meanwhile still runs this time.
    const auto current = entries;
    for (const Entry& entry : current) {
        if (entry.handler) {
            // Check the target right before its call, because an earlier handler may have deleted
            // it.
            if (Object* target = entry.target) RunSafely(entry.handler->name, [&] { entry.handler->call(*target); });
        } else if (entry.operation) {
            RunSafely("Handler", entry.operation);
        }
    }
}

namespace {
Behaviour* FindOn(const SceneObject& object, const ClassInfo& type)
{
    for (const auto& behaviour : object.Behaviours())
        if (behaviour->Class().Is(type)) return behaviour.get();
    return nullptr;
}

Behaviour* FindBelow(const SceneObject& object, const ClassInfo& type)
{
    // Searches depth first: a match deep inside the first child wins over one directly on the
    // second.
    if (auto* found = FindOn(object, type)) return found;
    for (const auto& child : object.Children())
        if (auto* found = FindBelow(*child, type)) return found;
    return nullptr;
}

// Returns the object whose method is to handle an event. `text` is "Class", "path:Class" or the path of an asset. If
// there is no such object, returns `nullptr` and sets context.problem.
Object* FindTarget(std::string_view text, FieldContext& context)
{
    // The colon is checked as well, since "Panel/List:UIList" has a slash but names a behaviour.
    // An asset path without a slash would be taken for a class.
    if (text.find(':') == std::string_view::npos && text.find('/') != std::string_view::npos)
        return FindAssetForField(text, context);
    const auto colon = text.find(':');
    const auto className = text.substr(colon == std::string_view::npos ? 0 : colon + 1);
    const ClassInfo* type = ClassInfo::Find(className);
    if (!type) {
        context.problem = "there is no class '" + std::string(className) + "'";
        return nullptr;
    }
    Behaviour* found = nullptr;
    if (colon != std::string_view::npos) {
        const SceneObject* object = FindForField(text.substr(0, colon), context);
        if (!object) return nullptr;
        found = FindOn(*object, *type);
    } else {
        // The nearest match upwards wins, so equal panels in one template each find their own
        // behaviour. The whole template is searched only if that fails.
        for (const SceneObject* object = context.object; object && !found; object = object->Parent())
            found = FindOn(*object, *type);
        if (!found && context.root) found = FindBelow(*context.root, *type);
    }
    if (!found) context.problem = "there is no " + std::string(className) + " here";
    return found;
}
}

bool ReadField(std::string_view text, HandlerList& field, FieldContext& context)
{
    // Collect into a separate list, so that `field` stays unchanged if a later piece is wrong.
    HandlerList list;
    for (const auto piece : SplitList(text)) {
        // Split at the last dot, as paths may contain dots, too.
        const auto dot = piece.rfind('.');
        if (dot == std::string_view::npos) {
            context.problem = "a handler is written Class.Method";
            return false;
        }
        Object* target = FindTarget(piece.substr(0, dot), context);
        if (!target) return false;
        const auto* behaviour = dynamic_cast<const Behaviour*>(target);
        // The cast is unchecked: FindTarget() must return nothing but behaviours and data assets.
        const ClassInfo& type = behaviour ? behaviour->Class() : static_cast<const DataAsset*>(target)->Class();
        const HandlerInfo* handler = type.FindHandler(piece.substr(dot + 1));
        if (!handler) {
            context.problem = "the HANDLERS of the class " + std::string(type.name) + " don't name '" +
                              std::string(piece.substr(dot + 1)) + "'";
            return false;
        }
        list.entries.push_back({target, handler, {}});
    }
    field = std::move(list);
    return true;
}

void CloneField(const HandlerList& from, HandlerList& to)
{
    // `to` must not be the same list as `from`, which would be emptied here.
    to.entries.clear();
    for (const HandlerList::Entry& entry : from.entries) {
        if (!entry.handler) continue;
        // Add the entry with an empty target first, then let the CloneField() for references fill
        // it in place.
        to.entries.push_back({{}, entry.handler, {}});
        CloneField(entry.target, to.entries.back().target);
    }
}
