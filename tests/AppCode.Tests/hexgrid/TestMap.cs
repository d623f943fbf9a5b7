using GameEngine.SceneNS;

namespace AppCode.Tests.hexgrid;

/// <summary>A square map, which is open except for the cells that a test closes. The path finder uses it until it is disposed.</summary>
internal sealed class TestMap : IHexMap, IDisposable
{
    private readonly Func<IHexMap?>? _sourceBefore = HexPathFinder.MapSource;
    private readonly byte[] _states;
    private readonly int _size;

    public TestMap(int size = 200)
    {
        _size = size;
        _states = new byte[size * size];
        Array.Fill(_states, (byte)1);
        HexPathFinder.MapSource = () => this;
        Finder.SetSceneDataType();
        HexGridWeightMgr.instance.ClearAllHexGridWeight();
        SetSwitches(false, false, false);
    }

    public static HexPathFinder Finder => HexPathFinder.instance;

    public void Set(int row, int col, byte state) => _states[row * _size + col] = state;

    public void Close(IEnumerable<Vector2i> cells)
    {
        foreach (var cell in cells)
            Set(cell.x, cell.y, 0);
    }

    public void GetSubStateByRC(int row, int col, out byte state, out byte sub_state)
    {
        state = (uint)row < _size && (uint)col < _size ? _states[row * _size + col] : (byte)0;
        sub_state = 0;
    }

    public static void SetSwitches(bool effective, bool concentration, bool cachePath)
    {
        Finder.SetUseEffectiveSwitch(effective);
        Finder.SetUseConcentrationSwitch(concentration);
        Finder.SetUseCachePathSwitch(cachePath);
    }

    public void Dispose()
    {
        HexPathFinder.MapSource = _sourceBefore;
        HexPathFinder.ParseData();
        Finder.SetSceneDataType();
        Finder.ClearAllPreSearchPathKey();
        SetSwitches(true, true, true);
        Finder.HandleStaticWeightChange([1, 2]);
        SetSwitches(false, false, false);
        HexGridWeightMgr.instance.ClearAllHexGridWeight();
    }
}
