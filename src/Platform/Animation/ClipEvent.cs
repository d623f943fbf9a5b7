namespace Platform;

/// <summary>A moment of a clip at which a method of the playing object's components is called by its name.</summary>
/// <param name="Time">Seconds from the clip's start.</param>
/// <param name="Value">Nothing, a whole number or a text.</param>
internal sealed record ClipEvent(float Time, string Method, object? Value);
