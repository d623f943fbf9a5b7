namespace Artwork;

/// <summary>A named animation.</summary>
/// <param name="Animate">Poses the figure for a time from 0 to 1.</param>
internal sealed record FigureClip(string Name, float Seconds, ClipWrapMode WrapMode, Action<SkeletonPose, float> Animate);

internal enum ClipWrapMode
{
    /// <summary>Starts again, so the last pose must match the first.</summary>
    Loop,

    /// <summary>Stays in the last pose, for instance after a fall.</summary>
    Hold,

    /// <summary>Ends, and another clip follows.</summary>
    Stop,
}
