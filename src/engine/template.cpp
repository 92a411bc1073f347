// A template is read in two steps. The first one creates all objects and behaviours. The second one sets their fields,
// which can refer to any of these objects.
#include "engine/template.h"

#include "engine/atlas.h"
#include "engine/data_asset.h"
#include "engine/resources.h"
#include "engine/scene_object.h"
#include "engine/screen.h"

#include <algorithm>
#include <cstring>
#include <deque>
#include <map>
#include <pugixml.hpp>
#include <set>

namespace {
// A parsed XML file. It can tell the line number of each element and attribute.
struct SourceFile {
    // The document is parsed in place: its names and values point into `text`, which therefore
    // must not change or move while the document is in use.
    std::string name, text;
    pugi::xml_document document;

    bool Parse(std::string_view content, const std::string& fileName, std::vector<std::string>& problems)
    {
        name = fileName;
        // Parsing overwrites parts of `text`, so an untouched copy is kept for finding lines.
        // Offsets are the same in both.
        original = content;
        text = content;
        const auto result = document.load_buffer_inplace(text.data(), text.size());
        if (result && document.document_element()) return true;
        problems.push_back(Resources::Place(name, original, result.offset) +
                           (result ? "the file is empty" : result.description()));
        return false;
    }

    // Returns the beginning of an error message about an element or attribute, such as "file:12: ". `nameInText` is its
    // name as returned by the parser, which points into `text`.
    std::string Place(const char* nameInText) const
    {
        // A name 40 characters after the start of `text` has offset 40. A name from elsewhere,
        // such as the empty one of a missing attribute, is reported at the beginning of the file.
        const bool isInText = nameInText >= text.data() && nameInText <= text.data() + text.size();
        return Resources::Place(name, original, isInText ? nameInText - text.data() : 0);
    }

private:
    std::string original;
};

// The value of an attribute, and the place where it is written. If it's an argument that <Use> passes to a template,
// that place is the line with <Use>.
struct WrittenValue {
    std::string text;
    SceneObject* placed = nullptr; // only for an argument: the object that <Use> inserts. Paths in `text` begin there
    // Fill() sets this only if an argument was inserted. Otherwise the caller enters the place of
    // the attribute itself.
    const SourceFile* file = nullptr;
    const char* place = nullptr; // the attribute's name in the text of `file`
};

// The arguments that <Use> passes to a template.
struct Arguments {
    std::map<std::string, WrittenValue, std::less<>> values;
    // Filled by Fill() while the template is read. Afterwards ReadUse() reports attributes of
    // <Use> that aren't in it.
    std::set<std::string, std::less<>> known; // all parameters that were found in the template
};

bool isParameterName(std::string_view name)
{
    // "icon2" is a name, but "", "0" and "my name" aren't. The letters are passed as unsigned
    // char, because std::isalnum() is undefined for negative values.
    return !name.empty() &&
           std::all_of(name.begin(), name.end(), [](unsigned char letter) { return std::isalnum(letter); }) &&
           std::isalpha(static_cast<unsigned char>(name[0]));
}

// On <Use>, these override the attributes of the template's top object. Each one also needs a
// branch in ReadObjectAttribute(), or it would be accepted without any effect.
constexpr std::string_view objectAttributes[] = {"name",  "at",     "size",  "scale",
                                                 "angle", "active", "layer", "permanent"};

bool isObjectAttribute(std::string_view name)
{
    return std::find(std::begin(objectAttributes), std::end(objectAttributes), name) != std::end(objectAttributes);
}
}

// Reads a single template or asset. ReadObject() walks down the XML and calls ReadUse() for <Use>,
// which goes on with ReadObject() in the other file. Values for fields collect in `pending`, with
// pointers to the fields and into the parsed files, so none of these may move before SetFields()
// runs. `pending` and `checks` are not cleared afterwards, so each template or asset needs a new
// reader. Most mistakes are only added to `problems`, and reading continues, so that one run can
// report many of them.
class TemplateReader {
public:
    explicit TemplateReader(std::vector<std::string>& problems) : problems(problems) {}

    std::unique_ptr<SceneObject> ReadTop(std::string_view text, const std::string& fileName,
                                         const std::function<void(SceneObject&)>& onMade)
    {
        SourceFile& file = files.emplace_back();
        // Only an unreadable file or a wrong top element gives `nullptr`. After other mistakes the
        // caller still gets the object, so it has to look at `problems` too.
        if (!file.Parse(text, fileName, problems)) return nullptr;
        const pugi::xml_node element = file.document.document_element();
        const std::string_view kind = element.name();
        if (kind != "Object" && kind != "Use" && kind != "Scene") {
            problems.push_back(file.Place(element.name()) + "a template begins with <Object>, not <" +
                               std::string(kind) + ">");
            return nullptr;
        }
        auto made = std::unique_ptr<SceneObject>(new SceneObject);
        top = made.get();
        // Nobody passes arguments to the top template: "{width=5}" becomes "5" there, and an
        // attribute with a plain "{width}" is ignored.
        Arguments none;
        ReadObject(*top, element, file, none);
        // At this point all objects and behaviours exist, but the behaviours' fields still have
        // their defaults.
        if (onMade) onMade(*top);
        SetFields();
        return made;
    }

    void ReadAssetFields(DataAsset& asset, const pugi::xml_node& element, const SourceFile& file)
    {
        Arguments none;
        // An asset belongs to no object, so the context of its fields has neither an object nor a
        // top.
        CollectFields(&asset, asset.Class().Fields(asset), element, file, none, nullptr);
        SetFields();
    }

private:
    struct PendingField {
        void* field;
        // Points into the class's list of fields, which therefore must last until SetFields() is
        // done.
        const FieldInfo* info;
        WrittenValue value;
        // The object whose behaviour has the field, or null for an asset.
        SceneObject* object;
    };

    void Problem(const SourceFile& file, const char* place, const std::string& text)
    {
        problems.push_back(file.Place(place) + text);
    }

    // Gets the value of an attribute and replaces the parameters in it. Returns false if one of them has no value, so
    // that the attribute must be ignored.
    bool Fill(const pugi::xml_attribute& attribute, Arguments& arguments, WrittenValue& filled)
    {
        // Callers use one WrittenValue for several attributes. Without this, the text and place of
        // the last one would leak into the next.
        filled = {};
        std::string& value = filled.text;
        std::string_view rest = attribute.value();
        // Each round handles one pair of braces. For "{title=Shop} {0}" without an argument, the
        // first round adds "Shop" and the second keeps " {0}", which gives "Shop {0}".
        for (;;) {
            const auto open = rest.find('{');
            // Without an opening brace, the search starts at the end and finds nothing. So a lone
            // "}" stays in the text, just like a "{" that is never closed.
            const auto close = rest.find('}', open == std::string_view::npos ? rest.size() : open);
            if (close == std::string_view::npos) break;
            const auto inside = rest.substr(open + 1, close - open - 1);
            const auto equals = inside.find('=');
            const auto name = inside.substr(0, equals);
            if (!isParameterName(name)) { // for example "{0}", where the game inserts a value later
                value += rest.substr(0, close + 1);
            } else {
                // Noted even if no value is given, because the parameter exists either way.
                arguments.known.emplace(name);
                value += rest.substr(0, open);
                const auto given = arguments.values.find(name);
                if (given != arguments.values.end()) {
                    value += given->second.text;
                    // From here on, errors and paths refer to the <Use> that gave the argument. If
                    // a value contains several arguments, the last one counts.
                    filled.placed = given->second.placed;
                    filled.file = given->second.file;
                    filled.place = given->second.place;
                } else if (equals != std::string_view::npos)
                    value += inside.substr(equals + 1);
                else
                    return false;
            }
            rest.remove_prefix(close + 1);
        }
        value += rest;
        return true;
    }

    // Sets a property of the object itself at once, while the fields of behaviours wait for
    // SetFields(). The context is empty, so this suits only values that don't refer to other
    // objects.
    template <class Value>
    void Read(Value& field, const std::string& text, const SourceFile& file, const pugi::xml_attribute& attribute)
    {
        FieldContext context;
        if (!ReadField(text, field, context)) Malformed(file, attribute.name(), attribute.name(), text, context);
    }

    // `place` and `name` differ if the value is an argument: the place is then the attribute of
    // <Use>, but the name is that of the field.
    void Malformed(const SourceFile& file, const char* place, std::string_view name, const std::string& text,
                   const FieldContext& context)
    {
        Problem(file, place,
                std::string(name) + "=\"" + text +
                    "\": " + (context.problem.empty() ? "malformed, or unknown" : context.problem));
    }

    // The attributes `at` and `size` of an object. They are only evaluated once all attributes are known: `at` can
    // depend on the size, and <Use> can override both.
    struct Box {
        struct Attribute {
            std::string text;
            // Null as long as the attribute wasn't written. PlaceObject() then leaves the object's
            // value as it is.
            const SourceFile* file = nullptr;
            pugi::xml_attribute place;
        };
        Attribute at, size;
    };

    // Reads a width or height. "*-48" means the parent's width or height minus 48.
    static bool ReadLength(std::string_view text, float parent, float& length)
    {
        // In a parent 1080 units wide, "*" is 1080, "*-48" is 1032 and "*+24" is 1104.
        if (text.starts_with('*')) return ReadDifference(text.substr(1), parent, length);
        FieldContext context;
        return ReadField(text, length, context);
    }

    // Reads what follows "*", "left", "right" and the like: nothing, "+24" or "-24". Adds it to `from`.
    static bool ReadDifference(std::string_view text, float from, float& sum)
    {
        float difference = 0;
        // Only the plus is removed. A minus stays as the sign of the number, so that adding it
        // subtracts.
        if (text.starts_with('+')) text.remove_prefix(1);
        FieldContext context;
        if (!text.empty() && !ReadField(text, difference, context)) return false;
        sum = from + difference;
        return true;
    }

    // Reads an x or y coordinate. `low` and `high` are the names of the parent's edges, such as "left" and "right".
    static bool ReadCoordinate(std::string_view text, std::string_view low, std::string_view high, float parent,
                               float own, float& coordinate)
    {
        // Coordinates count from the parent's middle to the object's middle. With a parent of 1080
        // and an object of 200, "left+24" is (200 - 1080) / 2 + 24 = -416. The object's left edge
        // is then at -516, which is 24 units from the parent's edge at -540.
        if (text.starts_with(low)) return ReadDifference(text.substr(low.size()), (own - parent) / 2, coordinate);
        // The mirror image: with the same sizes, "right-24" is 440 - 24 = 416.
        if (text.starts_with(high)) return ReadDifference(text.substr(high.size()), (parent - own) / 2, coordinate);
        FieldContext context;
        return ReadField(text, coordinate, context);
    }

    void PlaceObject(SceneObject& object, const Box& box)
    {
        // The parent's size must be final by now. ReadObject() ensures that by placing an object
        // before it reads its contents.
        const Vector2 parent = object.Parent() ? object.Parent()->size : Screen::size;
        const auto read = [&](const Box::Attribute& attribute, auto readPair) {
            if (!attribute.file) return;
            const std::string_view text = attribute.text;
            const auto first = text.substr(0, text.find(' '));
            // Splits "left+24 top-10 5" into "left+24" and "top-10 5". If nothing follows the
            // first part, the search returns npos, and std::min() turns it into the end of the
            // text, because substr() would throw otherwise.
            const auto second = text.substr(std::min(text.size(), text.find_first_not_of(' ', first.size())));
            if (!readPair(first, second))
                Malformed(*attribute.file, attribute.place.name(), attribute.place.name(), attribute.text, {});
        };
        read(box.size, [&](std::string_view x, std::string_view y) {
            return ReadLength(x, parent.x, object.size.x) && ReadLength(y, parent.y, object.size.y);
        });
        read(box.at, [&](std::string_view x, std::string_view y) {
            // A third number is the z coordinate: in "top-10 5" the space is at 6, so y is read
            // from "top-10" and z from "5". Without it, z keeps its value.
            const auto space = y.find(' ');
            FieldContext context;
            return ReadCoordinate(x, "left", "right", parent.x, object.size.x, object.position.x) &&
                   ReadCoordinate(y.substr(0, space), "bottom", "top", parent.y, object.size.y, object.position.y) &&
                   (space == y.npos || ReadField(y.substr(space + 1), object.position.z, context));
        });
    }

    void ReadObjectAttribute(SceneObject& object, Box& box, const pugi::xml_attribute& attribute,
                             const std::string& text, const SourceFile& file)
    {
        // `at` and `size` are only stored in `box`, the others take effect immediately. In both
        // cases a later call replaces an earlier one, and that is how <Use> overrides a template.
        const std::string_view name = attribute.name();
        if (name == "name")
            object.name = text;
        else if (name == "layer")
            object.layer = text;
        else if (name == "at")
            box.at = {text, &file, attribute};
        else if (name == "size")
            box.size = {text, &file, attribute};
        else if (name == "permanent")
            Read(object.isPermanent, text, file, attribute);
        else if (name == "active") {
            bool active = true;
            Read(active, text, file, attribute);
            object.SetActive(active);
        } else if (name == "scale") {
            Read(object.scale, text, file, attribute);
        } else if (name == "angle") {
            Vector3 angles;
            // A single number turns the object around the z axis, so it stays in the plane of the
            // screen.
            if (text.find(' ') == std::string::npos)
                Read(angles.z, text, file, attribute);
            else
                Read(angles, text, file, attribute);
            object.rotation = Quaternion::FromAngles(angles);
        }
    }

    // Reads an object with everything in it. `addAttributes` applies the attributes of <Use>, which override those of
    // the element.
    void ReadObject(SceneObject& object, const pugi::xml_node& element, const SourceFile& file, Arguments& arguments,
                    const std::function<void(Box&)>& addAttributes = {})
    {
        const std::string_view kind = element.name();
        // <Use> makes no object of its own. The top element of the used template is read into this
        // same object.
        if (kind == "Use") return ReadUse(object, element, file, arguments, addAttributes);
        Box box;
        WrittenValue value;
        for (const auto& attribute : element.attributes()) {
            if (!isObjectAttribute(attribute.name()))
                Problem(file, attribute.name(),
                        "an object has no '" + std::string(attribute.name()) +
                            "'; a behaviour's fields stand in its own element");
            else if (Fill(attribute, arguments, value))
                ReadObjectAttribute(object, box, attribute, value.text, file);
        }
        // Must come after the element's own attributes, which it overrides, and before the size is
        // settled, since <Use> may set one.
        if (addAttributes) addAttributes(box);
        // Without a written size, a scene fills the screen and other objects are as large as their
        // picture. If there is no picture either, the size is 0 by 0.
        if (!box.size.file) object.size = kind == "Scene" ? Screen::size : PictureSize(element, arguments);
        PlaceObject(object, box);
        ReadContents(object, element, file, arguments);
    }

    // Returns the size of the object's sprite or texture, for an object without a size of its own.
    Vector2 PictureSize(const pugi::xml_node& element, Arguments& arguments)
    {
        // The fields of Sprite and Texture are set much later, but the size is needed now, so
        // their attributes are looked up directly in the XML.
        WrittenValue atlas, sprite, picture;
        const pugi::xml_node shown = element.child("Sprite");
        // Without a <Sprite>, the parser returns empty nodes and attributes instead of failing.
        // The text is then empty, and <Texture> is tried.
        if (Fill(shown.attribute("sprite"), arguments, sprite) && !sprite.text.empty()) {
            // "Common" also stands in if the atlas is a parameter that has no value.
            if (!shown.attribute("atlas") || !Fill(shown.attribute("atlas"), arguments, atlas)) atlas.text = "Common";
            const Atlas* found = Resources::LoadAtlas(atlas.text);
            return found ? found->Size(sprite.text) : Vector2{};
        }
        Fill(element.child("Texture").attribute("picture"), arguments, picture);
        const Picture* found = picture.text.empty() ? nullptr : Picture::Find(picture.text);
        return found ? found->Size() : Vector2{};
    }

    void ReadContents(SceneObject& object, const pugi::xml_node& element, const SourceFile& file, Arguments& arguments)
    {
        for (const auto& inner : element.children()) {
            const std::string_view name = inner.name();
            if (inner.type() == pugi::node_pcdata || inner.type() == pugi::node_cdata) {
                Problem(file, inner.value(), "text outside of an attribute");
            } else if (inner.type() != pugi::node_element) {
                continue;
            } else if (name == "Object" || name == "Use") {
                // The child is attached to its parent before it is read, because its size and
                // position can depend on the parent's.
                ReadObject(SceneObject::Create({}, &object), inner, file, arguments);
            } else {
                ReadBehaviour(object, inner, file, arguments);
            }
        }
    }

    void ReadBehaviour(SceneObject& object, const pugi::xml_node& element, const SourceFile& file, Arguments& arguments)
    {
        const ClassInfo* type = ClassInfo::Find(element.name());
        // Refuses unknown names, classes without a `make` function, and classes that aren't
        // behaviours, such as assets.
        if (!type || !type->make || !type->Is(Behaviour::StaticClass()))
            return Problem(file, element.name(), "there is no behaviour '" + std::string(element.name()) + "'");
        Behaviour& behaviour = object.Add(*type);
        // The values from this index on belong to this behaviour, including those in its records,
        // so the search below can't find the argument of another one.
        const std::size_t before = pending.size();
        CollectFields(&behaviour, type->Fields(behaviour), element, file, arguments, &object);
        // Remember where to report a problem that FieldProblem() finds later. If an attribute of <Use> has set one of
        // the fields, report it there, because that is the more likely mistake. Otherwise, report it at the behaviour.
        const auto given = std::find_if(pending.begin() + static_cast<std::ptrdiff_t>(before), pending.end(),
                                        [](const PendingField& field) { return field.value.placed; });
        if (given != pending.end())
            checks.push_back({&behaviour, given->value.file, given->value.place});
        else
            checks.push_back({&behaviour, &file, element.name()});
    }

    // Collects the values for the fields of the object or record at the address `owner`. SetFields() sets them later.
    void CollectFields(void* owner, const std::vector<FieldInfo>& fields, const pugi::xml_node& element,
                       const SourceFile& file, Arguments& arguments, SceneObject* object)
    {
        for (const auto& attribute : element.attributes()) {
            const std::string_view name = attribute.name();
            // Only fields with a `read` function can be written as attributes. Records have
            // `recordFields` and are written as inner elements.
            const auto info = std::find_if(fields.begin(), fields.end(),
                                           [&](const FieldInfo& field) { return field.name == name && field.read; });
            WrittenValue value;
            if (info == fields.end())
                Problem(file, attribute.name(),
                        std::string(element.name()) + " has no field '" + std::string(name) + "'");
            else if (Fill(attribute, arguments, value)) {
                // No file means that no argument was inserted, so the value was written right
                // here.
                if (!value.file) value.file = &file, value.place = attribute.name();
                pending.push_back({static_cast<char*>(owner) + info->offset, &*info, std::move(value), object});
            }
        }
        std::map<std::string_view, std::size_t> counts;
        for (const auto& inner : element.children()) {
            if (inner.type() == pugi::node_comment) continue;
            if (inner.type() != pugi::node_element) {
                Problem(file, inner.value(), "text outside of an attribute");
                continue;
            }
            const std::string_view name = inner.name();
            const auto info = std::find_if(fields.begin(), fields.end(), [&](const FieldInfo& field) {
                return field.name == name && field.recordFields;
            });
            // Counts the elements of each name separately: the third <Item> gets index 2, even if
            // other elements stand between them.
            const std::size_t index = counts[name]++;
            // A second element of the same name is only allowed if the field is a list.
            if (info == fields.end() || (index > 0 && !info->isList)) {
                Problem(file, inner.name(),
                        std::string(element.name()) + " has no " + (index > 0 ? "list '" : "record '") +
                            std::string(name) + "'");
                continue;
            }
            const auto siblings = element.children(inner.name());
            // The total is passed along with each record. Addresses inside the records go into
            // `pending`, so a list must not move its records once the first one was handed out.
            const auto count = static_cast<std::size_t>(std::distance(siblings.begin(), siblings.end()));
            void* const record = info->recordAt(static_cast<char*>(owner) + info->offset, index, count);
            // Records can contain records. The inner call treats this one as the owner, so offsets
            // count from its address.
            CollectFields(record, info->recordFields(), inner, file, arguments, object);
        }
    }

    void ReadUse(SceneObject& object, const pugi::xml_node& element, const SourceFile& file, Arguments& arguments,
                 const std::function<void(Box&)>& addAttributes)
    {
        // The used template sees only the arguments of this <Use>. To hand on a parameter of the
        // surrounding template, <Use> must name it, as in title="{title}".
        Arguments given;
        WrittenValue value;
        for (const auto& attribute : element.attributes())
            if (Fill(attribute, arguments, value)) {
                // A value that came from an outer argument keeps its first place. So a title that
                // is passed through two templates is reported where it was written.
                if (!value.file) value = {value.text, &object, &file, attribute.name()};
                // Includes object attributes such as `name`, so the template can use them as
                // parameters too.
                given.values[attribute.name()] = value;
            }
        std::string path = given.values["template"].text;
        if (path.empty()) return Problem(file, element.name(), "Use needs a template");
        // "Title" becomes "UI/Parts/Title", while a path with a slash, such as "UI/Shop", stays as
        // it is.
        if (path.find('/') == path.npos) path = "UI/Parts/" + path;
        // Only templates that are still being read are in this list. Using one of them again would
        // never end, but using the same template twice side by side is fine.
        if (std::find(usedPaths.begin(), usedPaths.end(), path) != usedPaths.end())
            return Problem(file, element.name(), "'" + path + "' uses itself");

        if (const SourceFile* used = FindFile(path)) {
            usedPaths.push_back(path);
            const pugi::xml_node usedTop = used->document.document_element();
            // Runs after the attributes of the template's top element. Its own attributes come
            // first and those of an outer <Use> last, so the outermost one wins. They are filled
            // with `arguments` and not with `given`, because they are written in the surrounding
            // file.
            ReadObject(object, usedTop, *used, given, [&](Box& box) {
                WrittenValue own;
                for (const auto& attribute : element.attributes())
                    if (isObjectAttribute(attribute.name()) && Fill(attribute, arguments, own))
                        ReadObjectAttribute(object, box, attribute, own.text, file);
                if (addAttributes) addAttributes(box);
            });
            usedPaths.pop_back();
        } else {
            Problem(file, element.name(), "there is no template '" + path + "', or it is no XML");
        }
        // Must wait until the template was read, because only then are all its parameters known.
        for (const auto& attribute : element.attributes()) {
            const std::string_view name = attribute.name();
            if (name != "template" && !isObjectAttribute(name) && !given.known.contains(name))
                Problem(file, attribute.name(), "'" + path + "' has no parameter '" + std::string(name) + "'");
        }
        // What stands inside <Use> is added after the template's own contents, and uses the
        // parameters of the surrounding file.
        ReadContents(object, element, file, arguments);
    }

    const SourceFile* FindFile(const std::string& path)
    {
        const auto known = usedFiles.find(path);
        if (known != usedFiles.end()) return known->second;
        // Creates an empty entry first. If the file is missing or malformed, the entry stays null,
        // so the file isn't read again and its errors are reported only once.
        const SourceFile*& found = usedFiles[path];
        if (!Resources::Exists(path)) return nullptr;
        const auto text = Resources::Text(path);
        SourceFile& file = files.emplace_back();
        if (text && file.Parse(*text, Resources::FileName(path), problems)) found = &file;
        return found;
    }

    void SetFields()
    {
        for (const PendingField& entry : pending) {
            SceneObject* placed = entry.value.placed;
            // Paths in an argument start at the object that <Use> inserts, other paths at the
            // object that has the field.
            FieldContext context{placed ? placed : entry.object, top, placed != nullptr, {}};
            if (!entry.info->read(entry.value.text, entry.field, context))
                Malformed(*entry.value.file, entry.value.place, entry.info->name, entry.value.text, context);
        }
        // Waits until all fields are set, since a behaviour can judge them only when they are
        // complete.
        for (const auto& check : checks)
            if (const std::string problem = check.behaviour->FieldProblem(); !problem.empty())
                Problem(*check.file, check.place, problem);
    }

    struct Check {
        const Behaviour* behaviour;
        const SourceFile* file;
        // Points into the text of `file`, like the names that the parser returns.
        const char* place;
    };

    // The caller's list, which must outlive the reader.
    std::vector<std::string>& problems;
    SceneObject* top = nullptr;
    // A deque, because adding a file must not move the earlier ones: nodes, places and `usedFiles`
    // point into them.
    std::deque<SourceFile> files;
    // By path. Null if the file couldn't be read.
    std::map<std::string, const SourceFile*> usedFiles;
    std::vector<std::string> usedPaths; // the templates that are being read, each used by the one before it
    std::vector<PendingField> pending;
    std::vector<Check> checks;
};

std::unique_ptr<SceneObject> ReadTemplate(std::string_view text, const std::string& file,
                                          std::vector<std::string>& problems,
                                          const std::function<void(SceneObject&)>& onMade)
{
    // The reader and its parsed files are gone when this returns. The objects remain, and the
    // messages in `problems` are complete texts.
    return TemplateReader(problems).ReadTop(text, file, onMade);
}

DataAsset* ReadAsset(std::string_view text, const std::string& fileName, std::vector<std::string>& problems,
                     const std::function<void(DataAsset&)>& onMade)
{
    // Belongs to this function and not to the reader, and must last until the fields are set,
    // because `element` points into it.
    SourceFile file;
    if (!file.Parse(text, fileName, problems)) return nullptr;
    const pugi::xml_node element = file.document.document_element();
    const ClassInfo* type = ClassInfo::Find(element.name());
    // The top element's name chooses the class, which must be a kind of DataAsset that can be
    // made.
    if (!type || !type->make || !type->Is(DataAsset::StaticClass())) {
        problems.push_back(file.Place(element.name()) + "there is no asset class '" + element.name() + "'");
        return nullptr;
    }
    return &CreateAsset(*type, [&](DataAsset& asset) {
        // As with templates, the callback gets the asset before its fields are set.
        if (onMade) onMade(asset);
        TemplateReader(problems).ReadAssetFields(asset, element, file);
    });
}
