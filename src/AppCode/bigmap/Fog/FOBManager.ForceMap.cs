using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>A picture of who owns the land, which scripts colour and put on materials of their own.</summary>
public sealed partial class FOBManager
{
    private Color32[]? exBuffer;
    private Texture2D? exTexture;

    /// <summary>Begins with a clear picture.</summary>
    public void InitForceMap()
    {
        if (exBuffer == null)
            exBuffer = MakeBuffer();
        else
            Array.Clear(exBuffer);
    }

    /// <summary>Colours a city's land.</summary>
    public void SetCityForceColor(int city_id, float r, float g, float b, float a)
    {
        if (exBuffer == null || BigMap3DDataMgr.instance.GetCityFogInfo(city_id) is not { fog_id_array: { } texels })
            return;

        Color32 color = new Color(r, g, b, a);
        foreach (var texel in texels)
        {
            if ((uint)texel < (uint)exBuffer.Length)
                exBuffer[texel] = color;
        }
    }

    /// <summary>Shows the colours that were set.</summary>
    public Texture RefrashForceTexture()
    {
        if (exTexture == null)
            exTexture = new Texture2D(Size, Size);
        else if (exTexture.Width != Size)
            exTexture.Resize(Size, Size);
        if (exBuffer != null)
        {
            exTexture.SetPixels(exBuffer);
            exTexture.Apply();
        }

        return exTexture;
    }

    private void DestroyForceMap()
    {
        if (exTexture != null)
            exTexture.DestroyNow();
        (exBuffer, exTexture) = (null, null);
    }
}
