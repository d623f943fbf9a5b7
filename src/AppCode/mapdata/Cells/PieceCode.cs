using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// All that files tell of a piece of road or river. As a text it is "variant_shape", and "main_link_variant_shape" for a part
/// of a larger piece.
/// </summary>
internal readonly record struct PieceCode(int Shape, int Variant, int Link = 0, bool IsMain = false)
{
    /// <summary>Whether the larger piece stands here.</summary>
    public bool IsMain { get; } = IsMain && Link != 0;

    /// <summary>False, after an error line, for any other text.</summary>
    public static bool TryParse(string text, out PieceCode code)
    {
        int?[] numbers = [.. text.Split('_').Select(ParseNumber)];
        switch (numbers)
        {
            case [{ } variant, { } shape]:
                code = new PieceCode(shape, variant);
                return true;
            case [{ } main, { } link, { } variant, { } shape]:
                code = new PieceCode(shape, variant, link, main == 1);
                return true;
            default:
                GameLogger.Error("road zip code err:{0}", text);
                code = default;
                return false;
        }
    }

    public override string ToString() => Link == 0
        ? $"{Variant}_{Shape}"
        : $"{(IsMain ? 1 : 0)}_{Link}_{Variant}_{Shape}";

    private static int? ParseNumber(string text) =>
        int.TryParse(text, out var number) ? number : null;
}
