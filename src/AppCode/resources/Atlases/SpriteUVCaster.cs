/// <summary>
/// Tells the image's material which part of its texture the sprite is. All images with that material see the last one's.
/// </summary>
public sealed class SpriteUVCaster : MeshEffect
{
    private static readonly int s_place = Shader.PropertyId("_SpriteUV");

    public override void ModifyMesh(VertexHelper vh)
    {
        if (!IsActive() || GetComponent<Image>() is not Image image || image.Material is not Material material)
            return;

        var sprite = image.OverrideSprite;
        if (sprite != null)
            material.SetVector(s_place, sprite.OuterUv);
    }
}
