using System.Text.Json;

namespace Platform;

/// <summary>Tracks of clips that play side by side.</summary>
public sealed class Timeline(IReadOnlyList<TimelineTrack> tracks) : Asset
{
    public IReadOnlyList<TimelineTrack> Tracks { get; } = tracks;

    /// <summary>Seconds until the last clip has ended.</summary>
    public double Duration { get; } =
        tracks.SelectMany(static track => track.Clips).Select(static clip => clip.End).DefaultIfEmpty().Max();
}

/// <param name="Type">The name of what plays the clips.</param>
public sealed record TimelineTrack(string Name, string Type, IReadOnlyList<TimelineClip> Clips);

/// <param name="Start">Seconds from the timeline's start.</param>
/// <param name="End">The first moment after the clip.</param>
/// <param name="Settings">What the track's type wants to know.</param>
public sealed record TimelineClip(double Start, double End, JsonElement Settings)
{
    public double Duration => End - Start;
}
