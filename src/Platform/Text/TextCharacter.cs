namespace Platform;

/// <summary>Where a character begins: the left end of its room and the top of its line. Tags have no width.</summary>
public readonly record struct TextCharacter(Vector2 CursorPosition, float Width);
