namespace Artwork;

/// <summary>What the game must know to play a clip from a figure's picture of frames; its table of clips holds the same values.</summary>
/// <param name="FirstFrame">The row of the picture in which it begins.</param>
/// <param name="Start">The lowest place of a corner.</param>
/// <param name="Step">What one step of the picture's 65,536 is worth.</param>
internal sealed record BakedClip(string Name, int Frames, int FramesPerSecond, int FirstFrame, Vector3 Start, Vector3 Step, ClipEnd End);
