namespace Artwork;

/// <summary>A clip in the vertex animation texture of a figure. The game's table of clips stores the same values.</summary>
/// <param name="FirstFrame">The first row of the clip in the texture.</param>
/// <param name="Start">The minimum of all vertex positions.</param>
/// <param name="Step">The size of one of the 65,536 steps between the minimum and the maximum.</param>
internal sealed record BakedClip(string Name, int Frames, int FramesPerSecond, int FirstFrame, Vector3 Start, Vector3 Step, ClipEnd End);
