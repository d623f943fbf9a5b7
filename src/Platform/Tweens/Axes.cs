namespace Platform;

/// <summary>The axes that a move tween changes. It leaves the others alone.</summary>
[Flags]
public enum Axes
{
    X = 1,
    Y = 2,
    Z = 4,
    All = X | Y | Z,
}
