namespace Platform;

/// <summary>Something that shows glyphs of a font's texture.</summary>
internal interface IFontUser
{
    /// <summary>Called when the glyphs have moved to other places.</summary>
    void OnFontRebuilt(Font font);
}
