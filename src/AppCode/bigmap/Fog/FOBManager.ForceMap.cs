using GameEngine.GameData;

namespace GameEngine.SceneNS;

// A texture with the colors of the forces that own the cities' territories. Scripts set the colors and use the texture in their own
// materials. Here, a force is a faction, not an army.
public sealed partial class FOBManager
{
    private Color32[]? _forcePixels;
    private Texture2D? _forceTexture;

    /// <summary>Creates the pixels of the texture, or clears existing ones.</summary>
    public void InitForceMap()
    {
        if (_forcePixels == null)
            _forcePixels = CreatePixelBuffer();
        else
            Array.Clear(_forcePixels);
    }

    /// <summary>Sets the color of a city's territory.</summary>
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

    /// <summary>Applies the colors to the texture, and returns it.</summary>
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
