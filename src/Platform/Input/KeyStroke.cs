namespace Platform;

/// <summary>A typed key as it was at that moment; a slow frame may have many.</summary>
/// <param name="TextBefore">How much of the frame's typed text came before it.</param>
/// <param name="IsRepeat">Whether the key is only held.</param>
internal readonly record struct KeyStroke(Key Key, int TextBefore, bool HasShift, bool HasControl, bool IsRepeat);
