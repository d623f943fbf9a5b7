namespace Platform;

/// <summary>A way to another volume. One object, so that the mixing thread sees all of it or nothing.</summary>
/// <param name="Ends">Whether the voice ends there.</param>
internal sealed record SoundFade(float Volume, float Seconds, bool Ends);
