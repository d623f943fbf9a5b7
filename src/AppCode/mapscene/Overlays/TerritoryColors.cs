using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The colours of owners, by number. Scripts set their own for the whole run of the program.</summary>
internal sealed class TerritoryColors
{
    private static readonly Vector2 s_full = Vector2.One;

    /// <summary>From the second entry on, each colour stands there twice.</summary>
    public static readonly TerritoryColors Cells = new(new(1, 1, 1, 0.06f),
        [
            new(0.14f, 0.375f, 0.125f, 0.3f), new(0.96f, 0.4f, 0.33f, 0.3f), new(0.14f, 0.48f, 0.8f, 0.3f),
            new(0.76f, 0.76f, 0.4f, 0.3f), new(0.11f, 0.35f, 0.35f, 0.3f), new(0.16f, 0.18f, 0.07f, 0.3f),
        ],
        [new(0, 1), new(0, 1), new(0, 1), new(0, 1), new(0, 1), new(0, 1)]);

    public static readonly TerritoryColors Buildings = new(new(1, 1, 1, 0.06f),
        [
            new(0.14f, 0.375f, 0.125f, 0.75f), new(0.87f, 0.25f, 0.17f, 0.5f), new(0.14f, 0.48f, 0.8f, 0.5f),
            new(0.63f, 0.64f, 0.22f, 0.75f), new(0.22f, 0.7f, 0.7f, 0.5f), new(0.96f, 0.63f, 0.08f, 0.5f),
        ],
        [new(0.65f, 1), new(0.8f, 1.3f), new(0.8f, 1.3f), new(0.8f, 1.3f), new(0.8f, 1.3f), new(0.8f, 1.3f)]);

    public static readonly TerritoryColors Areas = new(new(1, 1, 1, 0.06f),
        [
            new(0.54f, 1, 0.24f, 0), new(0.96f, 0.2f, 0.12f, 0), new(0.14f, 0.48f, 1, 0),
            new(0.63f, 0.64f, 0.22f, 0), new(0.22f, 0.7f, 0.7f, 0), new(0.96f, 0.63f, 0.08f, 0),
        ],
        [new(1, 1.25f), new(1, 4), s_full, s_full, s_full, s_full]);

    public static readonly TerritoryColors Borders = new(new(1, 1, 1, 0.03f),
        [
            new(0.14f, 0.375f, 0, 0.5f), new(0.87f, 0.25f, 0.17f, 0.5f), new(0.14f, 0.48f, 0.8f, 0.6f),
            new(0.84f, 0.85f, 0.29f, 0.75f), new(0.29f, 0.93f, 0.93f, 0.75f), new(0.96f, 0.63f, 0.08f, 0.75f),
        ],
        [s_full, new(0.8f, 1), new(0.8f, 1), new(0.8f, 1), new(0.8f, 1), new(0.8f, 1)]);

    public static readonly TerritoryColors Water = new([new(1, 1, 1, 0.06f), new(0.12f, 0.46f, 0.9f, 0.2f)], [s_full, s_full]);

    private readonly PerRun<Vector4[]> _colors;

    /// <summary>What the alpha is multiplied by when the scripts' factor is 0, and when it is 1.</summary>
    private readonly Vector2[] _fixes;

    private TerritoryColors(Vector4 nobody, Vector4[] owners, Vector2[] fixes)
        : this([nobody, .. owners, .. owners], [s_full, .. fixes, .. fixes])
    {
    }

    private TerritoryColors(Vector4[] colors, Vector2[] fixes) =>
        (_colors, _fixes) = (new(() => [.. colors]) { SurvivesRestart = true }, fixes);

    public static TerritoryColors? ByName(string? name) => name switch
    {
        "hex_border_color" => Borders,
        "hex_color" => Cells,
        "hex_hold_color" => Buildings,
        "hex_sub_color" => Areas,
        _ => null,
    };

    public void Set(int color_type, in Vector4 color) => _colors.Value[color_type] = color;

    /// <summary>An owner's colour; that of nobody, and a note in the log, for one that does not exist.</summary>
    /// <param name="fix">Fades the colours between their two factors.</param>
    /// <param name="isFaultTold">Keeps the log to one line for each drawing.</param>
    public Vector4 Get(int color_type, float fix, ref bool isFaultTold)
    {
        var colors = _colors.Value;
        if ((uint)color_type >= (uint)colors.Length)
        {
            if (!isFaultTold)
                GameLogger.Error("The map's overlays have no colour {0}", color_type);
            isFaultTold = true;
            color_type = 0;
        }

        var color = colors[color_type];
        var factors = _fixes[color_type];
        color.W *= factors.X + (factors.Y - factors.X) * fix;
        return color;
    }
}
