using GameEngine.GameData;

namespace GameEngine.SceneNS;

// A picture of who owns the land, which scripts colour and put on materials of their own.
public sealed partial class FOBManager
{
    private Color32[]? _forcePixels;
    private Texture2D? _forceTexture;

    /// <summary>Begins with a clear picture.</summary>
    public void InitForceMap()
    {
        if (_forcePixels == null)
            _forcePixels = MakeBuffer();
        else
            Array.Clear(_forcePixels);
    }

    /// <summary>Colours a city's land.</summary>
    public void SetCityForceColor(int city_id, float r, float g, float b, float a)
    {
        if (_forcePixels == null || BigMap3DDataMgr.instance.GetCityFogInfo(city_id) is not { fog_id_array: { } texels })
            return;

        Color32 color = new Color(r, g, b, a);
        foreach (var texel in texels)
        {
            if ((uint)texel < (uint)_forcePixels.Length)
                _forcePixels[texel] = color;
        }
    }

    /// <summary>Shows the colours that were set.</summary>
    public Texture RefrashForceTexture()
    {
        if (_forceTexture == null)
            _forceTexture = new Texture2D(Size, Size);
        else if (_forceTexture.Width != Size)
            _forceTexture.Resize(Size, Size);
        if (_forcePixels != null)
        {
            _forceTexture.SetPixels(_forcePixels);
            _forceTexture.Apply();
        }

        return _forceTexture;
    }

    private void DestroyForceMap()
    {
        if (_forceTexture != null)
            _forceTexture.DestroyNow();
        (_forcePixels, _forceTexture) = (null, null);
    }
}
