namespace GameEngine.SceneNS;

/// <summary>A large road tile that covers two or three cells.</summary>
/// <param name="Code">The shapes of its cells, with two digits each.</param>
/// <param name="Main">The shape of the main cell.</param>
/// <param name="Partner">The shape of the other cells.</param>
/// <param name="Steps">The offsets from the main cell to the other cells, as rows and columns.</param>
internal sealed record RoadLink(int Code, byte Main, byte Partner, Vector2i[] Steps)
{
    /// <summary>All large tiles, in order of preference.</summary>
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
