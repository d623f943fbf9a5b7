using System.Collections;
using System.Globalization;
using System.Text.Json;

namespace Platform;

/// <summary>Converts the JSON of content files to values of a given type.</summary>
/// <param name="resolveReference">Finds an object, component or asset by the string that refers to it, and by its type.</param>
internal sealed class ValueReader(Func<string, Type, object?> resolveReference)
{
    public T Read<T>(JsonElement json) => (T)Read(json, typeof(T))!;

    /// <summary>Sets the members that the JSON object names. Names are case-insensitive.</summary>
    public void Populate(object target, JsonElement json)
    {
        if (json.ValueKind != JsonValueKind.Object)
            throw CreateError(json, "an object { … }");

        foreach (var property in json.EnumerateObject())
        {
            try
            {
                var member = FindMember(target.GetType(), property.Name);
                if (member.IsReadOnly)
                    Populate(member.Get(target)!, property.Value);
                else
                    member.Set(target, Read(property.Value, member.Type));
            }
            catch (Exception error)
            {
                throw ContentException.Wrap(property.Name, ".", error);
            }
        }
    }

    private object? Read(JsonElement json, Type type)
    {
        if (json.ValueKind == JsonValueKind.Null)
            return type.IsValueType ? Activator.CreateInstance(type) : null;

        type = Nullable.GetUnderlyingType(type) ?? type;
        return SavedTypes.GetKind(type) switch
        {
            SavedKind.Array => ReadArray(json, type.GetElementType()!),
            SavedKind.List => ReadList(json, type),
            SavedKind.Reference => ReadReference(json, type),
            SavedKind.Plain when type.IsAssignableTo(typeof(Asset)) => ReadReference(json, type),
            _ => ReadPlainValue(json, type) ?? ReadRecord(json, type),
        };
    }

    private object? ReadReference(JsonElement json, Type type) =>
        json.ValueKind == JsonValueKind.String
            ? resolveReference(json.GetString()!, type)
            : throw CreateError(json, $"the name of a {type.Name}");

    private Array ReadArray(JsonElement json, Type elementType)
    {
        var values = Array.CreateInstance(elementType, RequireArray(json).GetArrayLength());
        for (var i = 0; i < values.Length; i++)
            values.SetValue(ReadItem(json, i, elementType), i);
        return values;
    }

    private IList ReadList(JsonElement json, Type type)
    {
        var values = (IList)Activator.CreateInstance(type)!;
        for (var i = 0; i < RequireArray(json).GetArrayLength(); i++)
            values.Add(ReadItem(json, i, type.GetGenericArguments()[0]));
        return values;
    }

    private object? ReadItem(JsonElement json, int index, Type type)
    {
        try
        {
            return Read(json[index], type);
        }
        catch (Exception error)
        {
            throw ContentException.Wrap($"[{index}]", ".", error);
        }
    }

    private object ReadRecord(JsonElement json, Type type)
    {
        var record = Activator.CreateInstance(type)!;
        Populate(record, json);
        return record;
    }

    /// <summary>Returns null for types that are read member by member.</summary>
    private static object? ReadPlainValue(JsonElement json, Type type)
    {
        if (type == typeof(string))
            return json.ValueKind == JsonValueKind.String ? json.GetString() : throw CreateError(json, "a string");
        if (type == typeof(bool))
            return json.ValueKind is JsonValueKind.True or JsonValueKind.False ? json.GetBoolean() : throw CreateError(json, "true or false");
        if (type.IsEnum)
            return ReadEnum(json, type);
        if (type.IsPrimitive)
            return ReadNumber(json, type);
        if (type == typeof(Color))
            return ReadColor(json);
        if (type == typeof(Color32))
            return (Color32)ReadColor(json);
        if (type == typeof(Quaternion))
            return json.ValueKind == JsonValueKind.Array && json.GetArrayLength() == 3
                ? Quaternion.Euler(new Vector3(ReadNumbers(json, 3)))
                : ReadNumbers(json, 4) is var q ? new Quaternion(q[0], q[1], q[2], q[3]) : null;
        if (type == typeof(Vector2))
            return new Vector2(ReadNumbers(json, 2));
        if (type == typeof(Vector3))
            return new Vector3(ReadNumbers(json, 3));
        if (type == typeof(Vector4))
            return new Vector4(ReadNumbers(json, 4));
        if (type == typeof(Rect))
            return ReadNumbers(json, 4) is var r ? new Rect(r[0], r[1], r[2], r[3]) : null;
        return type == typeof(Curve) ? ReadCurve(json) : null;
    }

    private static object ReadNumber(JsonElement json, Type type)
    {
        if (json.ValueKind != JsonValueKind.Number)
            throw CreateError(json, "a number");
        if (type == typeof(float))
            return json.GetSingle();
        if (type == typeof(double))
            return json.GetDouble();

        try
        {
            return Convert.ChangeType(json.GetInt64(), type, CultureInfo.InvariantCulture);
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            throw CreateError(json, $"a whole number that fits {type.Name}");
        }
    }

    private static object ReadEnum(JsonElement json, Type type)
    {
        if (json.ValueKind == JsonValueKind.String && Enum.TryParse(type, json.GetString(), ignoreCase: true, out var value))
            return value;

        throw CreateError(json, $"one of {string.Join(", ", Enum.GetNames(type))}");
    }

    private static Color ReadColor(JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.Array)
        {
            var channels = ReadNumbers(json, json.GetArrayLength() == 3 ? 3 : 4);
            return new Color(channels[0], channels[1], channels[2], channels.Length == 4 ? channels[3] : 1);
        }

        if (json.ValueKind == JsonValueKind.String && HtmlColor.TryParse(json.GetString(), out var color))
            return color;

        throw CreateError(json, "a color such as \"#FFCC00\" or \"#FFCC0080\"");
    }

    private static Curve ReadCurve(JsonElement json)
    {
        var keys = RequireArray(json).EnumerateArray().Select(static key => ReadNumbers(key, 4));
        return new Curve([.. keys.Select(static key => new CurveKey(key[0], key[1], key[2], key[3]))]);
    }

    private static float[] ReadNumbers(JsonElement json, int count)
    {
        if (json.ValueKind != JsonValueKind.Array || json.GetArrayLength() != count
            || json.EnumerateArray().Any(static item => item.ValueKind != JsonValueKind.Number))
        {
            throw CreateError(json, $"{count} numbers in [ … ]");
        }

        return [.. json.EnumerateArray().Select(static item => item.GetSingle())];
    }

    private static JsonElement RequireArray(JsonElement json) =>
        json.ValueKind == JsonValueKind.Array ? json : throw CreateError(json, "a list [ … ]");

    private static SavedMember FindMember(Type type, string name)
    {
        var members = SavedTypes.GetMembers(type);
        return Array.Find(members, member => member.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
            ?? throw new ContentException("", $"{type.Name} has no such field; it has {string.Join(", ", members.Select(static member => member.Name))}");
    }

    private static ContentException CreateError(JsonElement json, string expected)
    {
        var text = json.GetRawText();
        return new ContentException("", $"{(text.Length > 60 ? text[..60] + "…" : text)} is not {expected}");
    }
}
