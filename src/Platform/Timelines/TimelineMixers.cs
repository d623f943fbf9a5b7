namespace Platform;

/// <summary>What plays the tracks of timelines, by the tracks' type.</summary>
public static class TimelineMixers
{
    private static readonly Dictionary<string, Maker> s_makers = [];

    /// <summary>Makes the mixer of one track that is about to play.</summary>
    /// <param name="inputCount">The number of clips.</param>
    public delegate ITimelineMixer Maker(IReadOnlyList<TimelineClip> clips, int inputCount);

    /// <summary>Makes a type of tracks known; a later maker replaces an earlier one.</summary>
    public static void Register(string type, Maker maker) => s_makers[type] = maker;

    internal static Maker? Find(string type) => s_makers.GetValueOrDefault(type);
}
