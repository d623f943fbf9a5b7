namespace Platform;

/// <summary>A key press or repeat, with the state of the modifier keys at that moment.</summary>
/// <param name="TextBefore">Length of the text that was typed earlier in the frame.</param>
/// <param name="IsRepeat">Whether the key was pressed before and is still held.</param>
internal readonly record struct KeyStroke(Key Key, int TextBefore, bool HasShift, bool HasControl, bool IsRepeat);
