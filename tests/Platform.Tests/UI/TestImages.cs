namespace Platform.Tests.UI;

internal static class TestImages
{
    /// <summary>A white disc that touches the edges, on a transparent background.</summary>
    public static Texture2D MakeDisc(int size)
    {
        var texture = new Texture2D(size, size);
        for (var i = 0; i < size * size; i++)
        {
            var offset = new Vector2(i % size + 0.5f, i / size + 0.5f) - new Vector2(size / 2f);
            texture.Pixels[i] = offset.Length() <= size / 2f ? new Color32(255, 255, 255) : default;
        }

        texture.Apply();
        return texture;
    }
}
