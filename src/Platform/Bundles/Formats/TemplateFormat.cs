namespace Platform;

/// <summary>A tree of inactive scene objects.</summary>
internal static class TemplateFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var json = source.TemplateJson;
        return new DecodedAsset(assets => new TemplateReader(assets, source.Stem).Read(json)[0], json);
    }
}
