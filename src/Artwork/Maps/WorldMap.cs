using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>Generates a map from a plan. The same plan always gives the same map.</summary>
/// <remarks><see cref="CityTemplates"/>, <see cref="CityZoom"/> and <see cref="WeatherRegions"/> add the remaining files.</remarks>
internal sealed partial class WorldMap
{
    private const int BlockSize = GridSceneDefine.obj_update_rc;

    /// <summary>Map squares per side.</summary>
    private readonly int _size;

    private readonly Terrain _terrain;
    private readonly Realm _realm;
    private readonly Grounds _grounds;
    private readonly Pieces _pieces;
    private readonly Farms _farms;
    private readonly RoadCells _roadCells;
    private readonly Noise _noise;
    private readonly GridSceneData _data = new();

    private WorldMap(MapPlan plan)
    {
        _size = plan.Size;
        _pieces = new Pieces(_size);
        _terrain = new Terrain(plan, _size);
        _realm = new Realm(_terrain, plan.Seed + 20);
        _roadCells = new RoadCells(_realm.Roads, _size);
        Ranges.Raise(_terrain, _realm, _pieces, plan.Seed + 40);
        _farms = new Farms(_terrain, _realm, _pieces, plan.Seed + 60);
        _grounds = new Grounds(_terrain, _pieces, plan.Seed + 30);
        new Woods(_terrain, _realm, plan.Seed + 40).Plant(_pieces, _grounds);
        _noise = new Noise(plan.Seed + 50);
        Overview = new OverviewMap(_terrain, _realm, _grounds, plan.Seed + 70);
    }

    public GridSceneData Data => _data;

    /// <summary>The overview map of the whole land.</summary>
    public OverviewMap Overview { get; }

    public static WorldMap Make(MapPlan plan)
    {
        var map = new WorldMap(plan);
        map._data.InitDefault(plan.Size);
        map._data.render_random = (int)plan.Seed;
        map._data.version_str = "01010000";
        MapView.SetOn(map._data);
        map._data.CloseBorder();
        map.AddGround();
        map.AddRoads();
        map.AddPieces();
        map.AddDetails();
        map.AddStates();
        map.AddCities();
        map.AddResources();
        return map;
    }

    /// <summary>The center of a cell in map squares.</summary>
    private static Vector2 MiddleOf(int row, int column)
    {
        var place = HexCoordinates.RCToWorld(row, column);
        return new Vector2(place.X, place.Z) / GridSceneDefine.GRID_SIZE;
    }

    /// <summary>Stores an item for a cell, both in the editor's table and in that of the cell's block.</summary>
    private static void Put<T>(Dictionary<int, T> cells, Dictionary<int, Dictionary<int, T>> blocks, int row, int column, T item)
    {
        var index = GridSceneDefine.GetDataIDByRC(row, column);
        var key = GridSceneDefine.CalcObjRC(index);
        if (!blocks.TryGetValue(key, out var block))
            blocks.Add(key, block = []);
        cells[index] = block[index] = item;
    }
}
