/// <summary>A text's alignment, or none: the toolkit's numbers plus one.</summary>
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
