namespace Platform;

/// <summary>A method that is called by name on the playing object's components, at a certain time of a clip.</summary>
/// <param name="Time">Seconds from the clip's start.</param>
/// <param name="Value">The argument: null, an integer or a string.</param>
internal sealed record ClipEvent(float Time, string Method, object? Value);
