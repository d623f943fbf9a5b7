using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The mist of the overview map: each city's land has as much of it as the city's state says. It covers a square round the world's
/// origin. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class FOBManager : ICityFog
{
    /// <summary>What a state gives the city's land: 1 all of the mist, 2 some, all others none.</summary>
    private const int HiddenState = 1;
    private const int HalfHiddenState = 2;
    private const byte FullMist = 255;
    private const byte HalfMist = 180;

    /// <summary>Asks for a new picture without a change.</summary>
    private const int SameState = -1;

    /// <summary>Whether the map's makers see it, with the borders that they may show.</summary>
    [LuaVisible(false)]
    public bool USE_FOR_EDITOR;
    public bool SHOW_BORD = true;

    /// <summary>The side of the square in the world.</summary>
    public int worldSize = 2560;

    /// <summary>Texels a side. A new value counts once the present pictures are given up.</summary>
    public int textureSize = 256;

    /// <summary>These three have no effect: the mist changes at once.</summary>
    public float updateFrequency = 0.1f;
    public float textureBlendTime = 0.5f;
    public int blurIterations = 2;

    /// <summary>Whether it runs, hidden or not.</summary>
    public bool is_start;

    private static readonly PerRun<FOBManager> s_instance = new(static () => new FOBManager(), static fog => fog.Destroy());

    private readonly Dictionary<int, int> _statesByCity = [];
    private bool _isEnabled;
    private bool _needsPainting;

    /// <summary>The mist in red, and the borders in green for the map's makers.</summary>
    private Color32[]? _pixels;
    private Color32[]? _nextPixels;
    private int _screenHeight;
    private FOW_State _state;

    /// <summary>Texels a side of the pictures that are there.</summary>
    private int _size;

    private FOBManager() => FOWCameraBind.CityFog = this;

    public static FOBManager instance => s_instance.Value;

    public bool enable_fow
    {
        get => _isEnabled && is_start;
        set
        {
            _isEnabled = value;
            if (!is_start)
                return;

            if (value)
                Refresh();
            FOWCameraBind.SetCameraBindState(FOWCameraBind.CityFogType, value);
        }
    }

    /// <summary>Always 0: the mist changes at once.</summary>
    public float blendFactor => 0;

    public Texture2D? texture0 { get; private set; }

    int ICityFog.worldSize => worldSize;

    bool ICityFog.USE_FOR_EDITOR => USE_FOR_EDITOR;

    bool ICityFog.SHOW_BORD => SHOW_BORD;

    private int Size => _pixels == null && _forcePixels == null ? FOWManager.CheckSize(textureSize) : _size;

    public void BeginFOB()
    {
        if (is_start)
        {
            GameLogger.Error("FOBManager BeginFOB Error");
            return;
        }

        _pixels ??= MakeBuffer();
        _nextPixels ??= MakeBuffer();
        is_start = true;
        enable_fow = true;
        ClearAllCityState();
    }

    public void EndFOB()
    {
        if (!is_start)
        {
            GameLogger.Error("FOBManager EndFOB Error");
            return;
        }

        enable_fow = false;
        is_start = false;
        (_pixels, _nextPixels) = (null, null);
    }

    /// <summary>Gives up all pictures; the cities keep their states.</summary>
    public void Destroy()
    {
        if (is_start)
            EndFOB();
        DestroyTexture();
        DestroyForceMap();
    }

    /// <param name="state">1 hides the city's land, 2 does so in part, all others show it; -1 keeps the state.</param>
    /// <param name="force">Paints anew also when nothing changes.</param>
    public void SetCityState(int city_id, int state, bool force)
    {
        if (state != SameState)
        {
            if (!force && _statesByCity.TryGetValue(city_id, out var last) && last == state)
                return;
            _statesByCity[city_id] = state;
        }

        _needsPainting = true;
    }

    /// <summary>Shows all land but what belongs to no city.</summary>
    public void ClearAllCityState()
    {
        _statesByCity.Clear();
        SetCityState(0, HiddenState, force: true);
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (enable_fow)
            Refresh();
    }

    /// <summary>The texel of a place; beyond the edge the nearest one.</summary>
    public int GetFogIndexByPos(Vector3 pos) => TexelOf(pos.X) + TexelOf(pos.Z) * Size;

    /// <summary>The texels of a square around a place.</summary>
    /// <param name="range">The square's side in texels.</param>
    /// <param name="indexs">Filled anew. Scripts get it back, since their tables are copied.</param>
    public void GetFogIndexsByPos(Vector3 pos, int range, ref List<int> indexs)
    {
        indexs.Clear();
        var (column, row, size) = (TexelOf(pos.X), TexelOf(pos.Z), Size);
        var (before, after) = (range / 2, range - range / 2);
        for (var x = Math.Max(0, column - before); x < Math.Min(size, column + after); x++)
        {
            for (var z = Math.Max(0, row - before); z < Math.Min(size, row + after); z++)
                indexs.Add(x + z * size);
        }
    }

    private int TexelOf(float place) => FOWManager.TexelOf(place, worldSize, Size);

    private Color32[] MakeBuffer()
    {
        _size = Size;
        return new Color32[_size * _size];
    }

    private void Refresh()
    {
        if (_needsPainting)
        {
            _needsPainting = false;
            Paint();
            _state = FOW_State.UpdateTexture0;
        }

        if (texture0 == null || _state != FOW_State.Blending)
            UpdateTexture();
    }

    private void UpdateTexture()
    {
        if (texture0 == null || _screenHeight != ScreenResizeHelper.height || texture0.Width != _size)
        {
            _screenHeight = ScreenResizeHelper.height;
            DestroyTexture();
            texture0 = new Texture2D(_size, _size, TextureFormat.Rgb24);
        }

        texture0.SetPixels(_pixels);
        texture0.Apply();
        _state = FOW_State.Blending;
    }

    private void DestroyTexture()
    {
        if (texture0 != null)
            texture0.DestroyNow();
        texture0 = null;
    }
}
