namespace Platform;

/// <summary>In pixels: height above the baseline, depth below it, and additional space between lines.</summary>
internal readonly record struct FontMetrics(int Ascent, int Descent, int LineGap);
