namespace Platform;

/// <summary>A point of a curve with its slopes before and after.</summary>
public record struct CurveKey(float time, float value, float inTangent = 0, float outTangent = 0);
