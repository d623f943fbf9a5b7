namespace Platform;

/// <summary>Character indices of the selection, the caret and the input method's text, within the displayed text.</summary>
internal readonly record struct InputMarks(int Start, int End, int Caret, int ComposedLength);
