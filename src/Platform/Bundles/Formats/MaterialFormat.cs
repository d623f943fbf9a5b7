/*
 * Builds a material from JSON in two steps. Decode only captures the JSON and also hands it over
 * as the place where names of other assets may be found. Build runs later with an asset finder,
 * goes through the fields in file order and passes each member of "properties" to SetProperty,
 * which picks the setter by the kind of the JSON value.
 */
using System.Text.Json;

namespace Platform;

/// <summary>
/// A shader with its property values: { "shader", "queue", "properties": { "_Name": number, [ numbers ], "#color" or "texture" } }.
/// </summary>
internal static class MaterialFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var json = source.Json;
        return new DecodedAsset(assets => Build(json, assets), json);
    }

    private static Material Build(JsonElement json, IAssetFinder assets)
    {
        var values = new ValueReader(assets.Find);
        var material = new Material((Shader?)null);
        foreach (var property in json.EnumerateObject())
        {
            switch (property.Name)
            {
                case "shader":
                    material.Shader = ShaderFormat.Find(assets, property.Read<string>());
                    break;
                case "queue":
                    material.RenderQueue = property.Read<int>();
                    break;
                case "properties":
                    // ReadMembers serves only to reject a value that isn't an object. Its callback
                    // can't fail, so errors in a setting get their location from SetProperty.
                    foreach (var setting in property.Value.ReadMembers("properties", static setting => setting))
                        SetProperty(material, setting, values, assets);
                    break;
                default:
                    throw new ContentException(property.Name, "a material can only have shader, queue and properties");
            }
        }

        return material;
    }

    private static void SetProperty(Material material, JsonProperty setting, ValueReader valueReader, IAssetFinder assets)
    {
        try
        {
            var value = setting.Value;
            // For example, 0.5 sets a float, [1, 0, 0, 1] a vector, "#ff0000" a color and
            // "sky.png" a texture. For true or an object, GetString throws, and the catch below
            // adds the property name.
            if (value.ValueKind == JsonValueKind.Number)
                material.SetFloat(setting.Name, value.GetSingle());
            else if (value.ValueKind == JsonValueKind.Array)
                material.SetVector(setting.Name, valueReader.Read<Vector4>(value));
            else if (value.ValueKind == JsonValueKind.String && value.GetString()!.StartsWith('#'))
                material.SetColor(setting.Name, valueReader.Read<Color>(value));
            else
                SetTexture(material, setting.Name, value.GetString()!, assets);
        }
        catch (Exception error)
        {
            throw ContentException.Wrap(setting.Name, ": ", error);
        }
    }

    /// <summary>
    /// A missing texture is reported instead of thrown, so the remaining properties are still set.
    /// </summary>
    private static void SetTexture(Material material, string propertyName, string textureName, IAssetFinder assets)
    {
        if (assets.Find(textureName, typeof(Texture2D)) is Texture2D texture)
            material.SetTexture(propertyName, texture);
        else
            assets.Report(new ContentException(propertyName, $"there is no texture {textureName}"));
    }
}
