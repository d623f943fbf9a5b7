using SkiaSharp;

namespace Artwork;

/// <summary>The colors of a type of ground in a season.</summary>
/// <param name="Accent">The color of details such as flowers, leaves or straw.</param>
internal sealed record GroundColors(SKColor Dark, SKColor Middle, SKColor Light, SKColor Accent)
{
    /// <param name="isSecondTexture">Whether to return the colors of the second texture, which makes large meadows less uniform.</param>
    public static GroundColors Get(Ground ground, Season season, bool isSecondTexture) => (ground, season) switch
    {
        (Ground.Meadow, Season.Spring) when isSecondTexture => Parse("#6B8A46 #8AA455 #AFC170 #FBF4D8"),
        (Ground.Meadow, Season.Spring) => Parse("#4F7F42 #699A4D #8CB663 #F6F1D2"),
        (Ground.Meadow, Season.Summer) when isSecondTexture => Parse("#6F8440 #8D9A4E #B1B263 #F0D264"),
        (Ground.Meadow, Season.Summer) => Parse("#4E7538 #688D43 #8BA655 #F0D264"),
        (Ground.Meadow, Season.Autumn) when isSecondTexture => Parse("#8F7A38 #AE9346 #D0B15D #B4532C"),
        (Ground.Meadow, Season.Autumn) => Parse("#6B7A3C #878F49 #A9AA5C #C07A34"),
        (Ground.Meadow, _) when isSecondTexture => Parse("#AFC3DE #E0E9F5 #FAFCFF #A39F80"),
        (Ground.Meadow, _) => Parse("#A9BFDD #DCE6F4 #F8FBFF #A8A692"),

        (Ground.Earth, Season.Spring) => Parse("#7D6A45 #99845A #B5A172 #7FA04A"),
        (Ground.Earth, Season.Summer) => Parse("#93794A #AF945F #CCB37C #C8B65E"),
        (Ground.Earth, Season.Autumn) => Parse("#8F7246 #A98A57 #C4A671 #B4622E"),
        (Ground.Earth, _) => Parse("#A9B7CC #D5DDE8 #F2F6FA #8B7D66"),

        (Ground.Woods, Season.Spring) => Parse("#43592C #58713A #768A4A #B7B06A"),
        (Ground.Woods, Season.Summer) => Parse("#37491F #4C6029 #677A38 #A58B4C"),
        (Ground.Woods, Season.Autumn) => Parse("#6E5A2A #8B7233 #A98C41 #C4622A"),
        (Ground.Woods, _) => Parse("#A4B5CC #CBD7E5 #E9F0F8 #8C7C6A"),

        (Ground.Heath, Season.Spring) => Parse("#6B8444 #87A055 #A6B86C #C79AB2"),
        (Ground.Heath, Season.Summer) => Parse("#6F7A40 #8B914F #AAA868 #B26A98"),
        (Ground.Heath, Season.Autumn) => Parse("#8A7A3E #A38F4A #BDA75E #9A5568"),
        (Ground.Heath, _) => Parse("#B0C2DB #DCE5F1 #F8FBFF #C4C3C6"),

        (Ground.Sand, Season.Winter) => Parse("#B3C2D8 #DFE6EF #F9FBFD #B4AD9C"),
        (Ground.Sand, _) => Parse("#CDB27C #DEC793 #EEDDB0 #B39A6A"),

        (Ground.Rock, Season.Autumn) => Parse("#75695A #8F8271 #ADA08D #9A7A3C"),
        (Ground.Rock, Season.Winter) => Parse("#8F98A3 #BAC4CE #E6ECF2 #F7FAFC"),
        (Ground.Rock, _) => Parse("#6F6B62 #8A867B #ABA698 #7C8C4E"),

        // The light is warm in the other seasons, so the snow has to be bluer.
        (Ground.Snow, Season.Winter) => Parse("#AEC2DF #DFE8F4 #FAFCFF #FFFFFF"),
        (Ground.Snow, _) => Parse("#9FBCE6 #CFDFF8 #ECF3FF #F6FAFF"),
        _ => Parse("#2C6F86 #3F8FA3 #7CC4CB #FFFFFF"),
    };

    private static GroundColors Parse(string colors)
    {
        var parsed = Array.ConvertAll(colors.Split(' '), SKColor.Parse);
        return new GroundColors(parsed[0], parsed[1], parsed[2], parsed[3]);
    }
}
