namespace Platform;

/// <summary>Position and width of a character: its left edge, and the top of its line. Tags have no width.</summary>
public readonly record struct TextCharacter(Vector2 CursorPosition, float Width);
