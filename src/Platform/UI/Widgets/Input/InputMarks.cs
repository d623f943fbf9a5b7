namespace Platform;

/// <summary>What a field marks in its shown text: the selection, the caret, and the text that an input method works on.</summary>
internal readonly record struct InputMarks(int Start, int End, int Caret, int ComposedLength);
