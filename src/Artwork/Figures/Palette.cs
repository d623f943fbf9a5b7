using SkiaSharp;

namespace Artwork;

/// <summary>The palette texture of all figures, with a column for each paint and a row for each army.</summary>
internal sealed class Palette : Drawing
{
    /// <summary>The colors of cloth, dark cloth and crest for each army: the player's, enemies, allies and civilians.</summary>
    private static readonly string[][] s_armyColors =
    [
        ["#2F6FD8", "#1D3F86", "#F2D24B"],
        ["#D23A2C", "#7E1F1B", "#F4E9D0"],
        ["#3FA34A", "#235F31", "#F0F0E0"],
        ["#A58A5C", "#5E4C33", "#C9C2B0"],
    ];

    private static readonly string[] s_sharedColors =
    [
        "#E8B68C", "#4A3222", "#8A5A34", "#C9D2DA", "#7C8894", "#E0B04A", "#9B6C3E",
        "#E9DFC6", "#4B3526", "#8C5E3C", "#54382A", "#D9B85C", "#26221F",
    ];

    public static int ArmyCount => s_armyColors.Length;

    public static int PaintCount => s_armyColors[0].Length + s_sharedColors.Length;

    /// <summary>The texture coordinates of a paint in the first army's row. In .glb files they start at the top.</summary>
    public static Vector2 GetUv(Paint paint) => new(((int)paint + 0.5f) / PaintCount, 1 - 0.5f / ArmyCount);

    protected override void Draw(SKCanvas canvas)
    {
        using var paint = new SKPaint();
        var size = new SKSize(Width / (float)PaintCount, Height / (float)ArmyCount);
        for (var army = 0; army < ArmyCount; army++)
        {
            string[] colors = [.. s_armyColors[army], .. s_sharedColors];

            // The first army's row is at the bottom.
            for (var i = 0; i < colors.Length; i++)
            {
                paint.Color = SKColor.Parse(colors[i]);
                canvas.DrawRect(SKRect.Create(new SKPoint(i * size.Width, (ArmyCount - 1 - army) * size.Height), size), paint);
            }
        }
    }
}
