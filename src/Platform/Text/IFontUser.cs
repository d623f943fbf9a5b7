namespace Platform;

/// <summary>An object that displays glyphs from a font's texture.</summary>
internal interface IFontUser
{
    /// <summary>Called when the glyphs have moved within the texture, or when the font was destroyed.</summary>
    void OnFontTextureRebuilt(Font font);
}
