namespace Platform;

/// <summary>A portal from one polygon to the next. Left and right are relative to that direction.</summary>
/// <param name="To">Index of the next polygon.</param>
/// <param name="Next">Index of the next portal from the same polygon, or -1.</param>
internal readonly record struct WayGap(int To, Vector3 Left, Vector3 Right, int Next);
