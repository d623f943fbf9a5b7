namespace Platform;

/// <summary>A change to another volume. It is immutable, so that the mixing thread never sees half of a change.</summary>
/// <param name="Ends">Whether the voice ends after the fade.</param>
internal sealed record SoundFade(float Volume, float Seconds, bool Ends);
