namespace Platform;

/// <summary>The directions that a move changes; the others stay free for others.</summary>
[Flags]
public enum Axes
{
    X = 1,
    Y = 2,
    Z = 4,
    All = X | Y | Z,
}
