namespace Platform;

/// <summary>Pixels from the baseline up, from the baseline down, and between two lines.</summary>
internal readonly record struct FontMetrics(int Ascent, int Descent, int Gap);
