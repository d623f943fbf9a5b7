/*
 * Finds the four colours for a ground and a season in a table of texts, which Read parses anew on
 * each call.
 */
using SkiaSharp;

namespace ContentBuilder;

/// <summary>The colours of a kind of ground in a season.</summary>
/// <param name="Accent">Of what is scattered over it: blossoms, leaves, straw.</param>
internal sealed record GroundColors(SKColor Dark, SKColor Middle, SKColor Light, SKColor Accent)
{
    /// <summary>
    /// The first match wins, so a case for any season must stand below those for single seasons:
    /// sand in autumn falls to the second case of sand, and meadow in winter to the last of meadow.
    /// The final case serves water, and also any ground without a case of its own.
    /// </summary>
    public static GroundColors Of(Ground ground, Season season) => (ground, season) switch
    {
        (Ground.Meadow, Season.Spring) => Read("#5E8A42 #7BA24D #9DBF63 #F6F1D2"),
        (Ground.Meadow, Season.Summer) => Read("#587A38 #749343 #98AE56 #F0D264"),
        (Ground.Meadow, Season.Autumn) => Read("#8C7434 #AA8F40 #CBAE58 #B4532C"),
        (Ground.Meadow, _) => Read("#B3C1C2 #CDD8D8 #E6EDED #979A78"),

        (Ground.Earth, Season.Spring) => Read("#7D6A45 #99845A #B5A172 #7FA04A"),
        (Ground.Earth, Season.Summer) => Read("#93794A #AF945F #CCB37C #C8B65E"),
        (Ground.Earth, Season.Autumn) => Read("#7C5F40 #977550 #B18F67 #B4622E"),
        (Ground.Earth, _) => Read("#A9A79E #C2C3BD #DCDFDC #8B7D66"),

        (Ground.Sand, Season.Winter) => Read("#C6C0AC #D8D4C3 #EAE7DB #AFA58C"),
        (Ground.Sand, _) => Read("#CDB27C #DEC793 #EEDDB0 #B39A6A"),

        (Ground.Rock, Season.Autumn) => Read("#75695A #8F8271 #ADA08D #9A7A3C"),
        (Ground.Rock, Season.Winter) => Read("#8D9396 #AEB5B9 #D9E0E4 #F2F6F8"),
        (Ground.Rock, _) => Read("#6F6B62 #8A867B #ABA698 #7C8C4E"),

        (Ground.Snow, _) => Read("#B4C3D4 #C9D5E1 #DDE6EE #F4F8FC"),
        _ => Read("#2C6F86 #3F8FA3 #7CC4CB #FFFFFF"),
    };

    /// <summary>
    /// Expects dark, middle, light and accent in this order, with single spaces between. Fewer than
    /// four, or one that can't be parsed, throws.
    /// </summary>
    private static GroundColors Read(string colors)
    {
        var read = Array.ConvertAll(colors.Split(' '), SKColor.Parse);
        return new GroundColors(read[0], read[1], read[2], read[3]);
    }
}
