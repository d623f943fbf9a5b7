using System.Text.Json;

namespace Platform;

/// <summary>A list of tracks: { "name", "type", "clips": [ { "start", "end", … } ] }.</summary>
internal static class TimelineFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var tracks = source.Json.EnumerateArray().Select(ReadTrack).ToArray();
        return new DecodedAsset(_ => new Timeline(tracks));
    }

    private static TimelineTrack ReadTrack(JsonElement json) => new(
        json.GetProperty("name").GetString()!,
        json.GetProperty("type").GetString()!,
        [.. json.GetProperty("clips").EnumerateArray().Select(ReadClip)]);

    private static TimelineClip ReadClip(JsonElement json) =>
        new(json.GetProperty("start").GetDouble(), json.GetProperty("end").GetDouble(), json);
}
