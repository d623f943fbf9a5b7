using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// A palette for the owners of land. Color 0 is for land without an owner, 1 to 6 are for owners, and by default, 7 to 12 are the same as 1
/// to 6. Changes by scripts last until the program exits.
/// </summary>
internal sealed class TerritoryPalette
{
    private static readonly Vector2 s_fullAlphaFactors = Vector2.One;

    /// <summary>For cells without a building.</summary>
    public static readonly TerritoryPalette Cells = new(new(1, 1, 1, 0.06f),
        [
            new(0.14f, 0.375f, 0.125f, 0.3f), new(0.96f, 0.4f, 0.33f, 0.3f), new(0.14f, 0.48f, 0.8f, 0.3f),
            new(0.76f, 0.76f, 0.4f, 0.3f), new(0.11f, 0.35f, 0.35f, 0.3f), new(0.16f, 0.18f, 0.07f, 0.3f),
        ],
        [new(0, 1), new(0, 1), new(0, 1), new(0, 1), new(0, 1), new(0, 1)]);

    /// <summary>For cells with a building.</summary>
    public static readonly TerritoryPalette Buildings = new(new(1, 1, 1, 0.06f),
        [
            new(0.14f, 0.375f, 0.125f, 0.75f), new(0.87f, 0.25f, 0.17f, 0.5f), new(0.14f, 0.48f, 0.8f, 0.5f),
            new(0.63f, 0.64f, 0.22f, 0.75f), new(0.22f, 0.7f, 0.7f, 0.5f), new(0.96f, 0.63f, 0.08f, 0.5f),
        ],
        [new(0.65f, 1), new(0.8f, 1.3f), new(0.8f, 1.3f), new(0.8f, 1.3f), new(0.8f, 1.3f), new(0.8f, 1.3f)]);

    /// <summary>For the second color that is drawn over an owner's.</summary>
    public static readonly TerritoryPalette Areas = new(new(1, 1, 1, 0.06f),
        [
            new(0.54f, 1, 0.24f, 0), new(0.96f, 0.2f, 0.12f, 0), new(0.14f, 0.48f, 1, 0),
            new(0.63f, 0.64f, 0.22f, 0), new(0.22f, 0.7f, 0.7f, 0), new(0.96f, 0.63f, 0.08f, 0),
        ],
        [new(1, 1.25f), new(1, 4), s_fullAlphaFactors, s_fullAlphaFactors, s_fullAlphaFactors, s_fullAlphaFactors]);

    public static readonly TerritoryPalette Borders = new(new(1, 1, 1, 0.03f),
        [
            new(0.14f, 0.375f, 0, 0.5f), new(0.87f, 0.25f, 0.17f, 0.5f), new(0.14f, 0.48f, 0.8f, 0.6f),
            new(0.84f, 0.85f, 0.29f, 0.75f), new(0.29f, 0.93f, 0.93f, 0.75f), new(0.96f, 0.63f, 0.08f, 0.75f),
        ],
        [s_fullAlphaFactors, new(0.8f, 1), new(0.8f, 1), new(0.8f, 1), new(0.8f, 1), new(0.8f, 1)]);

    /// <summary>Only has two colors: 0 for unlinked water, 1 for linked water.</summary>
    public static readonly TerritoryPalette Water = new(
        [new(1, 1, 1, 0.06f), new(0.12f, 0.46f, 0.9f, 0.2f)], [s_fullAlphaFactors, s_fullAlphaFactors]);

    private readonly SessionSingleton<Vector4[]> _colors;

    /// <summary>Each color's alpha is multiplied by X if the territory's opacity is 0, and by Y if the opacity is 1.</summary>
    private readonly Vector2[] _alphaFactors;

    private TerritoryPalette(Vector4 unownedColor, Vector4[] ownerColors, Vector2[] alphaFactors)
        : this([unownedColor, .. ownerColors, .. ownerColors], [s_fullAlphaFactors, .. alphaFactors, .. alphaFactors])
    {
    }

    private TerritoryPalette(Vector4[] colors, Vector2[] alphaFactors) =>
        (_colors, _alphaFactors) = (new(() => [.. colors]) { SurvivesRestart = true }, alphaFactors);

    public static TerritoryPalette? FindByName(string? name) => name switch
    {
        "hex_border_color" => Borders,
        "hex_color" => Cells,
        "hex_hold_color" => Buildings,
        "hex_sub_color" => Areas,
        _ => null,
    };

    public void SetColor(int color_type, in Vector4 color) => _colors.Value[color_type] = color;

    /// <summary>Returns an owner's color. For an invalid number, logs an error and returns the first color.</summary>
    /// <param name="opacity">The territory's opacity, from 0 to 1.</param>
    /// <param name="isErrorLogged">Prevents more than one log entry per redraw.</param>
    public Vector4 Get(int color_type, float opacity, ref bool isErrorLogged)
    {
        var colors = _colors.Value;
        if ((uint)color_type >= (uint)colors.Length)
        {
            if (!isErrorLogged)
                GameLogger.Error("The map's overlays have no color {0}", color_type);
            isErrorLogged = true;
            color_type = 0;
        }

        var color = colors[color_type];
        var factors = _alphaFactors[color_type];
        color.W *= factors.X + (factors.Y - factors.X) * opacity;
        return color;
    }
}
