namespace Platform;

/// <summary>One laid-out line.</summary>
/// <param name="FirstCharacter">The index of its first character in the text.</param>
/// <param name="Leading">The extra way from its bottom to the next line's top.</param>
public readonly record struct TextLine(int FirstCharacter, int Height, float Top, float Leading);
