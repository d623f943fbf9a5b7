/*
 * Reads the tracks and their clips into an array while decoding, so the asset callback only wraps
 * that array in a Timeline.
 */
using System.Text.Json;

namespace Platform;

/// <summary>A list of tracks: { "name", "type", "clips": [ { "start", "end", … } ] }.</summary>
internal static class TimelineFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var tracks = source.Json.ReadItems("", ReadTrack).ToArray();
        return new DecodedAsset(_ => new Timeline(tracks));
    }

    private static TimelineTrack ReadTrack(JsonElement json) => new(
        json.ReadField<string>("name"),
        json.ReadField<string>("type"),
        [.. json.GetRequiredField("clips").ReadItems("clips", ReadClip)]);

    /// <summary>
    /// Passes on the clip's whole JSON object, so its other fields stay available to TimelineClip.
    /// </summary>
    private static TimelineClip ReadClip(JsonElement json) =>
        new(json.ReadField<double>("start"), json.ReadField<double>("end"), json);
}
