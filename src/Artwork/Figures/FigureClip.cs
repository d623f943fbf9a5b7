namespace Artwork;

/// <summary>A named movement.</summary>
/// <param name="Pose">Poses the figure for a moment from 0 to 1.</param>
internal sealed record FigureClip(string Name, float Seconds, ClipEnd End, Action<Posture, float> Pose);

internal enum ClipEnd
{
    /// <summary>Begins anew; its last moment must look like its first.</summary>
    Repeats,

    /// <summary>Holds its last moment, such as one who has fallen.</summary>
    Stays,

    /// <summary>Is over, and the figure does something else.</summary>
    Ends,
}
