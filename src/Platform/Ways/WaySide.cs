namespace Platform;

/// <summary>A side of a piece of ground, which ends where the next one starts.</summary>
/// <param name="Line">Numbers the line on which it lies: pieces touch only at sides of one line.</param>
internal readonly record struct WaySide(Vector3 Start, int Line);
