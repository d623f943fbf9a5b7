namespace GameEngine.SceneNS;

/// <summary>A larger piece of road that covers two or three cells.</summary>
/// <param name="Code">The shapes of its cells, each with two digits.</param>
/// <param name="Main">The shape of the cell on which it stands.</param>
/// <param name="Partner">The shape of its other cells.</param>
/// <param name="Steps">The rows and columns from the main cell to the others.</param>
internal sealed record RoadLink(int Code, byte Main, byte Partner, Vector2i[] Steps)
{
    /// <summary>The first that fits is taken.</summary>
    public static readonly RoadLink[] All =
    [
        new(30303, 3, 3, [new(0, -1), new(0, 1)]),
        new(303, 3, 3, [new(0, 1)]),
        new(510, 5, 10, [new(0, 1)]),
        new(609, 6, 9, [new(-1, 0)]),
        new(60906, 9, 6, [new(0, 1), new(1, 0)]),
        new(906, 9, 6, [new(0, 1)]),
        new(51005, 10, 5, [new(0, -1), new(1, 0)]),
        new(1005, 10, 5, [new(1, 0)]),
        new(121212, 12, 12, [new(1, 0), new(-1, 0)]),
        new(1212, 12, 12, [new(1, 0)]),
    ];
}
