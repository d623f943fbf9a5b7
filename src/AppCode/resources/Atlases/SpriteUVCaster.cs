/// <summary>
/// Passes the sprite's UV rectangle to the image's material. Images that share a material all use the last sprite's rectangle.
/// </summary>
public sealed class SpriteUVCaster : MeshEffect
{
    private static readonly int s_spriteUvId = Shader.PropertyId("_SpriteUV");

    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        if (!IsActive() || GetComponent<Image>() is not Image image || image.Material is not Material material)
            return;

        var sprite = image.OverrideSprite;
        if (sprite != null)
            material.SetVector(s_spriteUvId, sprite.OuterUv);
    }
}
