namespace WebView;

/// <summary>Distances from the window's edges, in pixels.</summary>
internal readonly record struct Insets(int Top, int Left, int Bottom, int Right);
