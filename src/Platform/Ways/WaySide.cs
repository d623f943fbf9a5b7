namespace Platform;

/// <summary>A side of a polygon. It ends at the start of the next side.</summary>
/// <param name="Line">ID of the line on which the side lies. Polygons can only be connected at sides on the same line.</param>
internal readonly record struct WaySide(Vector3 Start, int Line);
