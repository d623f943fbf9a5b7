using GameEngine.Utils;

public static partial class GameObjectHelper
{
    /// <summary>
    /// Sets a float property for the mesh renderers of an object and its active descendants, and discards their other property values. The
    /// object itself may be inactive.
    /// </summary>
    public static void SetGOMPBFloat(SceneObject? go, string name, float value)
    {
        if (go == null)
            return;

        var block = new PropertyBlock();
        block.SetFloat(name, value);
        SetBlock(go, block);
    }

    /// <summary>Copies an image's texture to an object in an effect. The path is relative to the effect's first child.</summary>
    public static void SetTextureToEffect(RawImage? rimg, Transform? effectParent, string path, string texName)
    {
        if (effectParent == null || effectParent.ChildCount == 0)
            return;

        var part = effectParent.GetChild(0).Find(path);
        if (part != null && part.GetComponent<MeshRenderer>() is MeshRenderer { Material: Material material })
            material.SetTexture(texName, rimg == null ? null : rimg.Texture);
    }

    /// <summary>Returns 0 if the file was written, -1 if there is no texture, and -2 if the file can't be written.</summary>
    /// <param name="format">The numeric value of a <see cref="TextureFormat"/>. Formats without alpha are saved as JPEG.</param>
    public static int SaveRenderTextureToPNG(RenderTexture? renderTexture, int format, string path)
    {
        if (renderTexture == null)
            return -1;

        var active = RenderTexture.Active;
        var copy = new Texture2D(renderTexture.Width, renderTexture.Height, (TextureFormat)format);
        try
        {
            RenderTexture.Active = renderTexture;
            copy.ReadPixels(new Rect(0, 0, renderTexture.Width, renderTexture.Height));
            copy.Apply();
            var hasAlpha = copy.Format is TextureFormat.Rgba32 or TextureFormat.Argb32;
            return FileHelper.WriteBinFile(path, hasAlpha ? copy.EncodePng() : copy.EncodeJpeg(90)) ? 0 : -2;
        }
        catch (Exception exception)
        {
            GameConsole.Error($"save rendertexture failed, {exception}");
            return -2;
        }
        finally
        {
            RenderTexture.Active = active;
            copy.DestroyNow();
        }
    }

    private static void SetBlock(SceneObject part, PropertyBlock block)
    {
        if (part.GetComponent<MeshRenderer>() is MeshRenderer renderer)
            renderer.PropertyBlock = block;
        for (var i = 0; i < part.Transform.ChildCount; i++)
        {
            if (part.Transform.GetChild(i).SceneObject is { ActiveSelf: true } child)
                SetBlock(child, block);
        }
    }
}
