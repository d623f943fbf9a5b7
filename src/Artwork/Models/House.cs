/*
 * Groups the wall, roof and beam colors that models pass to AddHouse as one value. The presets are
 * shared and can't be changed after creation; a variant needs a new instance.
 */
namespace Artwork;

/// <summary>The colors of a house.</summary>
internal sealed record House(Vector3 WallColor, Vector3 RoofColor)
{
    /// <summary>The color of stone walls, towers and wells.</summary>
    public static readonly Vector3 StoneColor = new(0.78f, 0.74f, 0.66f);

    public static readonly House Thatch = new(new Vector3(0.86f, 0.8f, 0.68f), new Vector3(0.66f, 0.52f, 0.32f));
    public static readonly House Timber = new(new Vector3(0.55f, 0.4f, 0.26f), new Vector3(0.5f, 0.34f, 0.22f));
    public static readonly House Tiles = new(new Vector3(0.92f, 0.87f, 0.76f), new Vector3(0.74f, 0.34f, 0.21f));
    /// <summary>
    /// Replaces the default brown of the beams with a tone near that of the walls. Keep does the
    /// same, while the other presets use the default.
    /// </summary>
    public static readonly House Slate = new(new Vector3(0.86f, 0.82f, 0.74f), new Vector3(0.33f, 0.42f, 0.54f))
    {
        BeamColor = new Vector3(0.7f, 0.66f, 0.59f),
    };
    public static readonly House Keep = new(new Vector3(0.83f, 0.78f, 0.7f), new Vector3(0.3f, 0.41f, 0.55f))
    {
        BeamColor = new Vector3(0.7f, 0.66f, 0.59f),
    };

    /// <summary>The color of the timber frame.</summary>
    public Vector3 BeamColor { get; init; } = new(0.45f, 0.32f, 0.22f);
}
