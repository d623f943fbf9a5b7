namespace Platform;

/// <summary>A point on a curve, with the slopes before and after it.</summary>
public record struct CurveKey(float time, float value, float inTangent = 0, float outTangent = 0);
