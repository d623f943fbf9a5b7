namespace Platform;

/// <summary>Width of a character, and its position: the left edge and the top of its line. Tags have no width.</summary>
public readonly record struct TextCharacter(Vector2 CursorPosition, float Width);
