namespace Game.Extend.Effect;

/// <summary>Shows a frame of a sprite sheet on a material. Frames run from left to right, starting with the top row.</summary>
internal static class SpriteSheet
{
    private const string TextureProperty = "_MainTex";

    public static void Show(Material material, int index, int columns, int rows) => material.SetTextureScaleOffset(
        TextureProperty,
        new Vector2(1f / columns, 1f / rows),
        new Vector2(index % columns / (float)columns, (rows - 1 - index / columns) / (float)rows));

    public static void Hide(Material material) => material.SetTextureScaleOffset(TextureProperty, Vector2.Zero, Vector2.Zero);

    /// <summary>Returns the index of the frame at the given time, without wrapping around at the end of the animation.</summary>
    public static int GetFrameIndex(float seconds, float framesPerSecond) => (int)MathF.Round(seconds * framesPerSecond);
}
