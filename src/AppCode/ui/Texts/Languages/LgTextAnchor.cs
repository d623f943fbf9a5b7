/// <summary>A text alignment, or none. The values are those of TextAlignment plus 1.</summary>
public enum LgTextAnchor
{
    UnDefined,
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
}
