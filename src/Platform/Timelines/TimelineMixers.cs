namespace Platform;

/// <summary>Creates the mixers of timeline tracks, by track type.</summary>
public static class TimelineMixers
{
    private static readonly Dictionary<string, Factory> s_factoriesByTrackType = [];

    /// <summary>Registers the factory for a track type. Replaces an earlier one.</summary>
    public static void Register(string trackType, Factory factory) => s_factoriesByTrackType[trackType] = factory;

    public static Factory? FindFactory(string trackType) => s_factoriesByTrackType.GetValueOrDefault(trackType);

    /// <summary>Creates the mixer for one track when its timeline starts.</summary>
    public delegate ITimelineMixer Factory(IReadOnlyList<TimelineClip> clips);
}
