using System.Text.Json;

namespace Platform;

/// <summary>Tracks of clips. All tracks play at the same time.</summary>
public sealed class Timeline(IReadOnlyList<TimelineTrack> tracks) : Asset
{
    public IReadOnlyList<TimelineTrack> Tracks { get; } = tracks;

    /// <summary>In seconds, until the end of the last clip.</summary>
    public double Duration { get; } =
        tracks.SelectMany(static track => track.Clips).Select(static clip => clip.End).DefaultIfEmpty().Max();
}

/// <param name="Type">Selects the mixer that plays the clips.</param>
public sealed record TimelineTrack(string Name, string Type, IReadOnlyList<TimelineClip> Clips);

/// <param name="Start">In seconds from the start of the timeline.</param>
/// <param name="End">In seconds from the start of the timeline, exclusive.</param>
/// <param name="Settings">Settings for the mixer. They depend on the track type.</param>
public sealed record TimelineClip(double Start, double End, JsonElement Settings)
{
    public double Duration => End - Start;
}
