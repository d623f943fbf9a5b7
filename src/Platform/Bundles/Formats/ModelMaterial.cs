/*
 * Turns a glTF material into an engine material in two steps. Constructing the object reads the
 * name, blend mode, color and image from the glTF data and decodes the image; Build later needs
 * only those fields and the asset finder. The image is thus decoded even if Build then returns a
 * bundled material.
 */
namespace Platform;

/// <summary>
/// A material of a .glb file. Uses the bundle's material of the same name if there is one, and otherwise the file's color and texture.
/// </summary>
internal sealed class ModelMaterial(SharpGLTF.Schema2.Material gltfMaterial)
{
    private readonly string _name = gltfMaterial.Name ?? "";
    private readonly bool _isTransparent = gltfMaterial.Alpha == SharpGLTF.Schema2.AlphaMode.BLEND;
    private readonly Vector4 _color = gltfMaterial.FindChannel("BaseColor")?.Color ?? Vector4.One;
    private readonly bool _hasImage = gltfMaterial.FindChannel("BaseColor")?.Texture?.PrimaryImage != null;
    private readonly Texture2D? _texture = ReadTexture(gltfMaterial.FindChannel("BaseColor")?.Texture?.PrimaryImage);

    public Material Build(IAssetFinder assets)
    {
        if (_name.Length > 0 && assets.Find(_name, typeof(Material)) is Material existing)
            return existing;

        // _texture is null both without an image and with an undecodable one, so _hasImage tells
        // them apart. The material is still built after the report, just without a texture.
        if (_hasImage && _texture == null)
            assets.Report(new ContentException($"material {_name}", "its image is not a valid PNG or JPEG"));
        var material = new Material(Shader.Find(_isTransparent ? "Lit/Transparent" : "Lit")) { Name = _name, MainTexture = _texture };
        material.SetVector("_Color", _color);
        return material;
    }

    private static Texture2D? ReadTexture(SharpGLTF.Schema2.Image? image)
    {
        if (image == null)
            return null;

        var texture = ImageFormat.Read(image.Content.Content.ToArray());
        if (texture != null)
            texture.Wrap = TextureWrap.Repeat;
        return texture;
    }
}
