using System.Text.Json;

namespace Platform;

/// <summary>Builds inactive scene objects from the JSON of a template or scene.</summary>
internal sealed class TemplateReader
{
    private readonly IAssetFinder _assets;
    private readonly string _defaultRootName;
    private readonly ValueReader _valueReader;
    private readonly List<SceneObject> _roots = [];
    private readonly Dictionary<string, SceneObject> _objectsById = [];

    // Fields are read last, since a reference may point to any object of the tree.
    private readonly List<(Component Component, string Name, JsonElement Fields)> _pendingFields = [];

    // Location of the component whose fields are being read, for errors.
    private string _currentLocation = "";

    /// <param name="defaultRootName">Name of root objects that have none in the file.</param>
    public TemplateReader(IAssetFinder assets, string defaultRootName = "")
    {
        _assets = assets;
        _defaultRootName = defaultRootName;
        _valueReader = new ValueReader(ResolveReference);
    }

    /// <summary>Reads a template's root object, or a scene's list of root objects.</summary>
    public IReadOnlyList<SceneObject> Read(JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.Array)
        {
            foreach (var root in json.EnumerateArray())
                _roots.Add(ReadObject(root, null));
        }
        else
        {
            _roots.Add(ReadObject(json, null));
        }

        foreach (var (component, name, fields) in _pendingFields)
            ReadFields(component, name, fields);
        return _roots;
    }

    private SceneObject ReadObject(JsonElement json, Transform? parent)
    {
        SceneObject result;
        var name = parent == null ? _defaultRootName : "";
        try
        {
            result = ReadObjectWithoutChildren(json, name);
        }
        catch (Exception error)
        {
            if (json.ValueKind == JsonValueKind.Object && json.TryGetProperty("name", out var nameJson))
                name = nameJson.ToString();
            if (name.Length == 0)
                name = "?";
            throw ContentException.Wrap(parent == null ? name : $"{GetPath(parent)}/{name}", ", ", error);
        }

        result.Transform.SetParent(parent, keepWorldPosition: false);
        if (json.TryGetProperty("children", out var children))
        {
            foreach (var child in children.EnumerateArray())
                ReadObject(child, result.Transform);
        }

        return result;
    }

    private SceneObject ReadObjectWithoutChildren(JsonElement json, string name)
    {
        if (json.ValueKind != JsonValueKind.Object)
            throw new ContentException("", "an object must look like { \"name\": … }");

        var components = json.TryGetProperty("components", out var found) ? CreateComponents(found) : [];
        if (components.Count(static entry => entry.Component is Transform) > 1)
            throw new ContentException("components", "an object can only have one transform");

        var transform = components.Find(static entry => entry.Component is Transform).Component is Transform existing
            ? existing
            : new Transform();
        var result = new SceneObject(name, transform, isTemplate: true);
        foreach (var entry in components)
        {
            if (entry.Component is not Transform)
                result.Add(entry.Component);
            _pendingFields.Add(entry);
        }

        foreach (var property in json.EnumerateObject())
        {
            try
            {
                ReadProperty(result, property);
            }
            catch (Exception error)
            {
                throw ContentException.Wrap(property.Name, ".", error);
            }
        }

        return result;
    }

    private void ReadProperty(SceneObject target, JsonProperty property)
    {
        switch (property.Name)
        {
            case "name":
                target.Name = _valueReader.Read<string>(property.Value);
                break;
            case "id":
                if (!_objectsById.TryAdd(_valueReader.Read<string>(property.Value), target))
                    throw new ContentException("", $"two objects have the ID {property.Value}");
                break;
            case "active":
                target.SetActive(_valueReader.Read<bool>(property.Value));
                break;
            case "layer":
                target.Layer = ReadLayer(property.Value);
                break;
            case "model":
                ReadModel(property.Value).CreateObjects(target.Transform);
                break;
            case "components":
                break;
            case "children" when property.Value.ValueKind == JsonValueKind.Array:
                break;
            default:
                throw new ContentException("", "an object has name, id, active, layer, model, components { … } and children [ … ]");
        }
    }

    private Model ReadModel(JsonElement json) => _assets.Find(_valueReader.Read<string>(json), typeof(Model)) is Model model
        ? model
        : throw new ContentException("", $"there is no model {json}");

    private int ReadLayer(JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.Number)
            return _valueReader.Read<int>(json);

        var layer = Layers.IndexOf(_valueReader.Read<string>(json));
        return layer >= 0 ? layer : throw new ContentException("", $"there is no layer {json}");
    }

    /// <summary>Creates components by type name. Further ones of the same type have a number, as in "Image 2".</summary>
    private static List<(Component Component, string Name, JsonElement Fields)> CreateComponents(JsonElement json)
    {
        if (json.ValueKind != JsonValueKind.Object)
            throw new ContentException("components", "components must look like { \"Type\": { … }, … }");

        var components = new List<(Component, string, JsonElement)>();
        foreach (var property in json.EnumerateObject())
        {
            var name = property.Name.Split(' ')[0];
            var type = ComponentTypes.FindByName(name) ?? throw new ContentException(
                property.Name, "there is no component of this name" + SimilarNames.FormatHint(name, ComponentTypes.GetComponentNames()));
            components.Add(((Component)TypeCopier.Get(type).CreateInstance(), property.Name, property.Value));
        }

        return components;
    }

    private void ReadFields(Component component, string name, JsonElement fields)
    {
        _currentLocation = $"{GetPath(component.Transform)}, {name}";
        try
        {
            _valueReader.Populate(component, fields);
        }
        catch (Exception error)
        {
            throw ContentException.Wrap(_currentLocation, ".", error);
        }
    }

    /// <summary>
    /// Finds the target of a reference, which is an object ID, a path within
    /// the file or an asset name. "path, Type" refers to a component.
    /// </summary>
    private EngineObject? ResolveReference(string reference, Type type)
    {
        if (reference.Length == 0)
            return null;

        if (reference.Split(", ") is [var path, var name]
            && ComponentTypes.FindByName(name) is { } componentType && componentType.IsAssignableTo(type))
        {
            (reference, type) = (path, componentType);
        }

        EngineObject? target = type.IsAssignableTo(typeof(Asset)) ? null : FindInTree(reference);
        if (target == null)
        {
            // To find a component of another template, its scene object is looked up first.
            var assetType = type.IsAssignableTo(typeof(Component)) ? typeof(SceneObject) : type;
            target = _assets.Find(reference, assetType);
        }

        if (target is SceneObject found && !type.IsInstanceOfType(found))
            target = found.GetComponent(type);
        if (target == null)
            _assets.Report(new ContentException(_currentLocation, $"there is no {type.Name} {reference}"));
        return target;
    }

    private SceneObject? FindInTree(string reference)
    {
        if (_objectsById.TryGetValue(reference, out var target))
            return target;
        if (_roots.Count == 1 && reference == ".")
            return _roots[0];

        foreach (var root in _roots)
        {
            if (root.Name == reference)
                return root;
            if (reference.StartsWith(root.Name + "/", StringComparison.Ordinal)
                && root.Transform.Find(reference[(root.Name.Length + 1)..]) is Transform found)
            {
                return found.SceneObject;
            }
        }

        return _roots.Count == 1 && _roots[0].Transform.Find(reference) is Transform child ? child.SceneObject : null;
    }

    private static string GetPath(Transform transform) =>
        transform.Parent is Transform parent ? $"{GetPath(parent)}/{transform.SceneObject.Name}" : transform.SceneObject.Name;
}
