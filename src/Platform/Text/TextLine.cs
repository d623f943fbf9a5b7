namespace Platform;

/// <param name="FirstCharacter">Index of the line's first character in the text.</param>
/// <param name="Leading">Additional distance to the next line.</param>
public readonly record struct TextLine(int FirstCharacter, int Height, float Top, float Leading);
