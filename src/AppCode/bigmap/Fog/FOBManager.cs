using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The fog of the overview map, which covers each city's territory according to the city's state. Extends over a square around the world's
/// origin. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class FOBManager : ICityFog
{
    // States of a city. Any other value shows its territory.
    private const int HiddenState = 1;          // covered with fog
    private const int HalfHiddenState = 2;      // covered with thinner fog

    private const byte FullFogDensity = 255;
    private const byte HalfFogDensity = 180;

    /// <summary>Passed instead of a state to repaint the fog without changing any city.</summary>
    private const int UnchangedState = -1;

    /// <summary>Whether the fog is shown in the map editor.</summary>
    [LuaVisible(false)]
    public bool USE_FOR_EDITOR;

    /// <summary>Whether the map editor also shows the borders of the cities' territories.</summary>
    public bool SHOW_BORD = true;

    /// <summary>Side length of the square that the fog covers, in world units.</summary>
    public int worldSize = 2560;

    /// <summary>Width and height of the textures. A new value is applied once the current textures have been released.</summary>
    public int textureSize = 256;

    // These fields have no effect, because the fog changes immediately.
    public float updateFrequency = 0.1f;
    public float textureBlendTime = 0.5f;
    public int blurIterations = 2;

    /// <summary>Whether the fog is in use, even if it is currently hidden.</summary>
    public bool is_start;

    private static readonly SessionSingleton<FOBManager> s_instance = new(static () => new FOBManager(), static fog => fog.Destroy());

    private readonly Dictionary<int, int> _statesByCity = [];
    private bool _isEnabled;
    private bool _needsPainting;

    // The fog is in the red channel. In the map editor, the borders are in the green channel.
    private Color32[]? _pixels;
    private Color32[]? _blurTargetPixels;

    private int _screenHeight;
    private FOW_State _state;

    /// <summary>Width and height of the current textures, in texels.</summary>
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

    /// <summary>Always 0, because the fog changes immediately.</summary>
    public float blendFactor => 0;

    public Texture2D? texture0 { get; private set; }

    int ICityFog.worldSize => worldSize;

    bool ICityFog.USE_FOR_EDITOR => USE_FOR_EDITOR;

    bool ICityFog.SHOW_BORD => SHOW_BORD;

    private int Size => _pixels == null && _forcePixels == null ? FOWManager.ValidateTextureSize(textureSize) : _size;

    public void BeginFOB()
    {
        if (is_start)
        {
            GameLogger.Error("FOBManager BeginFOB Error");
            return;
        }

        _pixels ??= CreatePixelBuffer();
        _blurTargetPixels ??= CreatePixelBuffer();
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
        (_pixels, _blurTargetPixels) = (null, null);
    }

    /// <summary>Releases all textures. The cities keep their states.</summary>
    public void Destroy()
    {
        if (is_start)
            EndFOB();
        DestroyTexture();
        DestroyForceMap();
    }

    /// <param name="state">
    /// 1 covers the city's territory with fog, 2 with thinner fog, and any other value shows it. -1 keeps the current state.
    /// </param>
    /// <param name="force">Whether to paint the fog again even if the state is the same.</param>
    public void SetCityState(int city_id, int state, bool force)
    {
        if (state != UnchangedState)
        {
            if (!force && _statesByCity.TryGetValue(city_id, out var last) && last == state)
                return;
            _statesByCity[city_id] = state;
        }

        _needsPainting = true;
    }

    /// <summary>Shows the territories of all cities, and hides the rest of the land, which belongs to city 0.</summary>
    public void ClearAllCityState()
    {
        _statesByCity.Clear();
        SetCityState(0, HiddenState, force: true);
    }

    public void Update()
    {
        if (enable_fow)
            Refresh();
    }

    /// <summary>Returns the index of the texel at a position, or of the nearest texel if the position is outside the texture.</summary>
    public int GetFogIndexByPos(Vector3 pos) => GetTexelIndex(pos.X) + GetTexelIndex(pos.Z) * Size;

    /// <summary>Finds the texels of a square around a position.</summary>
    /// <param name="range">Side length of the square, in texels.</param>
    /// <param name="indexs">Receives the result. Passed by reference, because scripts pass a copy of their table.</param>
    public void GetFogIndexsByPos(Vector3 pos, int range, ref List<int> indexs)
    {
        indexs.Clear();
        var (column, row, size) = (GetTexelIndex(pos.X), GetTexelIndex(pos.Z), Size);
        var (before, after) = (range / 2, range - range / 2);
        for (var x = Math.Max(0, column - before); x < Math.Min(size, column + after); x++)
        {
            for (var z = Math.Max(0, row - before); z < Math.Min(size, row + after); z++)
                indexs.Add(x + z * size);
        }
    }

    private int GetTexelIndex(float worldCoordinate) => FOWManager.GetTexelIndex(worldCoordinate, worldSize, Size);

    private Color32[] CreatePixelBuffer()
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
