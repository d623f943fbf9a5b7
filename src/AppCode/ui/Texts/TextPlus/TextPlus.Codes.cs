// Looks up colors and sprites by the names that tags use.
public sealed partial class TextPlus
{
    private static readonly Dictionary<string, string> s_colorsByCode = [];

    /// <summary>Sets the colors that tags can use by name.</summary>
    public static void InitColorCodeDict(ILuaTable table) => CodeTable.Fill(s_colorsByCode, table);

    /// <summary>Returns the color with that name, or white if the name is unknown. Returns values such as "#ff0000" unchanged.</summary>
    public static string GetColorStringFromCode(string code) =>
        code.StartsWith('#') ? code : s_colorsByCode.GetValueOrDefault(code, DefaultColor);

    public static Color GetColorFromCode(string code) =>
        HtmlColor.TryParse(GetColorStringFromCode(code), out var color) ? color : Color.White;

    /// <summary>Returns null if the atlas isn't loaded or doesn't contain the sprite.</summary>
    private static Sprite? GetSprite(string? atlas, string? name) =>
        string.IsNullOrEmpty(atlas) || string.IsNullOrEmpty(name) ? null : USpriteMgr.Instance.GetSprite(atlas, name);
}
