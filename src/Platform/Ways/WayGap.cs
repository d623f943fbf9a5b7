namespace Platform;

/// <summary>Where one gets from a piece of ground to the next. Left and right as one goes through.</summary>
/// <param name="To">The next piece.</param>
/// <param name="Next">The piece's next gap; -1 after the last.</param>
internal readonly record struct WayGap(int To, Vector3 Left, Vector3 Right, int Next);
