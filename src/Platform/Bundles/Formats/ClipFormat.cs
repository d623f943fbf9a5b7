using System.Text.Json;

namespace Platform;

/// <summary>
/// A hand-written animation: { "duration": 2, "loops": true, "tracks": { "path/below": { "position": [ [ time, x, y, z ], … ],
/// "rotation": …, "scale": … } }, "events": [ { "time": 1, "method": "Ring", "value": "bell" } ] }. Rotations are in degrees. The path
/// "" is the animated object itself. Events call a method of its components, such as "CallLuaFunction" of a script component.
/// </summary>
internal static class ClipFormat
{
    private const float FramesPerSecond = 30;

    public static DecodedAsset Decode(AssetSource source)
    {
        var json = source.Json;
        var duration = json.ReadField<float>("duration");
        CheckFields(json, "duration", "loops", "tracks", "events");
        var loops = json.TryGetProperty("loops", out _) && json.ReadField<bool>("loops");
        var tracks = ReadOptional(json, "tracks", tracks => tracks.ReadMembers("tracks", track => ReadTrack(track, duration))).ToArray();
        var events = ReadEvents(json);
        return new DecodedAsset(_ => new AnimationClip(source.Stem, duration, loops, tracks, events));
    }

    public static ClipEvent[] ReadEvents(JsonElement json) =>
        [.. ReadOptional(json, "events", static json => json.ReadItems("events", ReadEvent)).OrderBy(static clipEvent => clipEvent.Time)];

    private static IEnumerable<T> ReadOptional<T>(JsonElement json, string name, Func<JsonElement, IEnumerable<T>> read) =>
        json.TryGetProperty(name, out var found) ? read(found) : [];

    /// <summary>Throws for a misspelled field, which would have no effect.</summary>
    private static void CheckFields(JsonElement json, params string[] names)
    {
        foreach (var field in json.EnumerateObject())
        {
            if (!names.Contains(field.Name))
                throw new ContentException(field.Name, $"there is no such field; use {string.Join(", ", names)}");
        }
    }

    private static ClipTrack ReadTrack(JsonProperty json, float duration)
    {
        CheckFields(json.Value, "position", "rotation", "scale");
        var frames = Math.Max((int)MathF.Ceiling(duration * FramesPerSecond), 1);
        var rotations = Sample("rotation").ConvertAll(static degrees => Quaternion.Euler(degrees));
        return new ClipTrack(json.Name, [.. Sample("position")], [.. rotations], [.. Sample("scale")]);

        List<Vector3> Sample(string name)
        {
            if (!json.Value.TryGetProperty(name, out _))
                return [];

            var values = ReadKeys(json.Value, name);
            return [.. Enumerable.Range(0, frames + 1).Select(frame => Interpolate(values, duration * frame / frames))];
        }
    }

    /// <summary>Returns the values in the order of their times, which are in w.</summary>
    private static Vector4[] ReadKeys(JsonElement track, string name)
    {
        var keys = track.ReadField<Vector4[]>(name);
        return keys.Length > 0
            ? [.. keys.OrderBy(static key => key.X).Select(static key => new Vector4(key.Y, key.Z, key.W, key.X))]
            : throw new ContentException(name, "the list is empty");
    }

    /// <param name="keys">Values, with their time in w.</param>
    private static Vector3 Interpolate(Vector4[] keys, float time)
    {
        var next = Array.FindIndex(keys, key => key.W >= time);
        if (next <= 0)
            return (next == 0 ? keys[0] : keys[^1]).AsVector3();

        var (from, to) = (keys[next - 1], keys[next]);
        return Vector3.Lerp(from.AsVector3(), to.AsVector3(), (time - from.W) / (to.W - from.W));
    }

    private static ClipEvent ReadEvent(JsonElement json) =>
        new(json.ReadField<float>("time"), json.ReadField<string>("method"), ReadEventArgument(json));

    private static object? ReadEventArgument(JsonElement json)
    {
        if (!json.TryGetProperty("value", out var value))
            return null;
        return value.ValueKind == JsonValueKind.Number ? json.ReadField<int>("value") : json.ReadField<string>("value");
    }
}
