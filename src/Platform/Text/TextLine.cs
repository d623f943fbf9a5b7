namespace Platform;

/// <param name="FirstCharacter">Index of the line's first character in the text.</param>
public readonly record struct TextLine(int FirstCharacter, int Height, float Top);
