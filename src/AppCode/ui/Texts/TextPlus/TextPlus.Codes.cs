// The names that tags know.
public sealed partial class TextPlus
{
    private static readonly Dictionary<string, string> s_colorsByCode = [];

    /// <summary>Takes over the colours that texts may name.</summary>
    public static void InitColorCodeDict(ILuaTable table) => CodeTable.Fill(s_colorsByCode, table);

    /// <summary>White for a name that is not known.</summary>
    public static string GetColorStringFromCode(string code) =>
        code.StartsWith('#') ? code : s_colorsByCode.GetValueOrDefault(code, DefaultColor);

    public static Color GetColorFromCode(string code) =>
        HtmlColor.TryParse(GetColorStringFromCode(code), out var color) ? color : Color.White;

    /// <summary>None when the atlas is not loaded or the sprite is not in it.</summary>
    private static Sprite? GetSprite(string? atlas, string? name) =>
        string.IsNullOrEmpty(atlas) || string.IsNullOrEmpty(name) ? null : USpriteMgr.Instance.GetSprite(atlas, name);
}
