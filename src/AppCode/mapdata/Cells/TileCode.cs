using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The properties of a road or shore tile. The string format is "variant_shape", or "main_link_variant_shape" for a square of a large tile.
/// </summary>
internal readonly record struct TileCode(int Shape, int Variant, int LinkType = 0, bool IsMainSquare = false)
{
    /// <summary>Whether the model of the large tile is on this square.</summary>
    public bool IsMainSquare { get; } = IsMainSquare && LinkType != 0;

    /// <summary>Returns false and logs an error if the string is invalid.</summary>
    public static bool TryParse(string text, out TileCode code)
    {
        int?[] numbers = [.. text.Split('_').Select(ParseNumber)];
        switch (numbers)
        {
            case [{ } variant, { } shape]:
                code = new TileCode(shape, variant);
                return true;
            case [{ } main, { } link, { } variant, { } shape]:
                code = new TileCode(shape, variant, link, main == 1);
                return true;
            default:
                GameLogger.Error("road zip code err:{0}", text);
                code = default;
                return false;
        }
    }

    public override string ToString() => LinkType == 0
        ? $"{Variant}_{Shape}"
        : $"{(IsMainSquare ? 1 : 0)}_{LinkType}_{Variant}_{Shape}";

    private static int? ParseNumber(string text) =>
        int.TryParse(text, out var number) ? number : null;
}
