// FIELDS lists the fields of a class. Tables, templates, clones and saved records all use this list. It therefore
// defines their formats: tables and templates depend on the names of the fields, saves on their order.
#pragma once

#include <type_traits>

#define MACRO_PARENTHESES ()
#define MACRO_RESCAN(...) MACRO_RESCAN_4(MACRO_RESCAN_4(MACRO_RESCAN_4(MACRO_RESCAN_4(__VA_ARGS__))))
#define MACRO_RESCAN_4(...) MACRO_RESCAN_3(MACRO_RESCAN_3(MACRO_RESCAN_3(MACRO_RESCAN_3(__VA_ARGS__))))
#define MACRO_RESCAN_3(...) MACRO_RESCAN_2(MACRO_RESCAN_2(MACRO_RESCAN_2(MACRO_RESCAN_2(__VA_ARGS__))))
#define MACRO_RESCAN_2(...) MACRO_RESCAN_1(MACRO_RESCAN_1(MACRO_RESCAN_1(MACRO_RESCAN_1(__VA_ARGS__))))
#define MACRO_RESCAN_1(...) __VA_ARGS__

// Expands to `macro(item)` for each item. There can be up to 340 items.
#define FOR_EACH(macro, ...) __VA_OPT__(MACRO_RESCAN(FOR_EACH_STEP(macro, __VA_ARGS__)))
#define FOR_EACH_STEP(macro, item, ...) macro(item) __VA_OPT__(FOR_EACH_AGAIN MACRO_PARENTHESES(macro, __VA_ARGS__))
#define FOR_EACH_AGAIN() FOR_EACH_STEP

#define VISIT_FIELD(field) visit(#field, &Self::field);

// Declares the fields of a class, in order. VisitFields() calls `visit(name, pointer to member)` for each of them.
#define FIELDS(...)                                                                                                    \
    template <class Visitor>                                                                                           \
    void VisitFields([[maybe_unused]] Visitor&& visit) const                                                           \
    {                                                                                                                  \
        using Self [[maybe_unused]] = std::remove_cvref_t<decltype(*this)>;                                            \
        FOR_EACH(VISIT_FIELD, __VA_ARGS__)                                                                             \
    }

// Declares the fields of a class whose base has a list of fields, too. The class's own fields come first, then those of
// the base.
#define FIELDS_OF(Base, ...)                                                                                           \
    template <class Visitor>                                                                                           \
    void VisitFields(Visitor&& visit) const                                                                            \
    {                                                                                                                  \
        using Self [[maybe_unused]] = std::remove_cvref_t<decltype(*this)>;                                            \
        FOR_EACH(VISIT_FIELD, __VA_ARGS__)                                                                             \
        Base::VisitFields(visit);                                                                                      \
    }

// Calls `visit(name, value)` for each field of `record`, which may be const.
template <class Record, class Visitor>
void ForEachField(Record& record, Visitor&& visit)
{
    record.VisitFields([&](const char* name, auto field) { visit(name, record.*field); });
}
