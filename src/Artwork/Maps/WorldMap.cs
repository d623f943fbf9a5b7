using System.Text.Json;
using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>Generates a map from a plan. The same plan always gives the same map.</summary>
/// <remarks><see cref="CityTemplates"/>, <see cref="CityZoom"/> and <see cref="WeatherRegions"/> add the remaining files.</remarks>
internal sealed class WorldMap
{
    private const int BlockSize = GridSceneDefine.obj_update_rc;

    // State values of cells that belong to no city.
    private const byte ClosedWaterState = 1;
    private const byte MountainState = 2;
    private const byte WesternSeaState = 11 << 4;       // open to ships
    private const byte EasternSeaState = 12 << 4;       // open to ships

    /// <summary>The width of the closed strip along the edge of the map, in cells.</summary>
    private const int ClosedBorderWidth = 3 * BlockSize;

    // Ids of small objects on the ground, whose models are in Details.cs. ChooseDetail has the ids outside of farmland.
    private const byte FieldDetailId = 4;
    private const byte HamletDetailId = 7;
    private const byte AlternateFieldDetailId = 8;

    private static readonly (int X, int Y)[] s_sideOffsets = [(1, 0), (-1, 0), (0, -1), (0, 1)];

    /// <summary>The shape of a square's road for each combination of neighbors with roads. Each bit of the index is a neighbor.</summary>
    private static readonly byte[] s_roadShapesBySides = [3, 3, 3, 3, 12, 5, 6, 7, 12, 9, 10, 11, 12, 13, 14, 15];

    /// <summary>Map squares per side.</summary>
    private readonly int _size;

    private readonly Terrain _terrain;
    private readonly Realm _realm;
    private readonly GroundMap _groundMap;
    private readonly MapObjects _objects;
    private readonly LandUse _landUse;
    private readonly RoadCells _roadCells;
    private readonly Noise _noise;
    private readonly GridSceneData _sceneData = new();

    private WorldMap(MapPlan plan)
    {
        _size = plan.Size;
        _objects = new MapObjects(_size);
        _terrain = new Terrain(plan, _size);
        _realm = new Realm(_terrain, plan.Seed + 20);
        _roadCells = new RoadCells(_realm.Roads, _size);
        MountainRanges.Place(_terrain, _realm, _objects, plan.Seed + 40);
        _landUse = new LandUse(_terrain, _realm, _objects, plan.Seed + 60);
        _groundMap = new GroundMap(_terrain, _objects, plan.Seed + 30);
        new Woods(_terrain, _realm, plan.Seed + 40).PlantTrees(_objects, _groundMap);
        _noise = new Noise(plan.Seed + 50);
        Overview = new OverviewMap(_terrain, _realm, _groundMap, plan.Seed + 70);
    }

    public GridSceneData Data => _sceneData;

    public OverviewMap Overview { get; }

    public static WorldMap Create(MapPlan plan)
    {
        var map = new WorldMap(plan);
        map._sceneData.InitDefault(plan.Size);
        map._sceneData.render_random = (int)plan.Seed;
        map._sceneData.version_str = "01010000";
        MapCameraSettings.ApplyTo(map._sceneData);
        map._sceneData.CloseBorder();
        map.AddRoads();
        map.AddObjects();
        map.AddStates();
        map.AddCities();
        map.AddResources();
        map._groundMap.AddSnowPatches();
        map.AddGround();
        map.AddDetails();
        return map;
    }

    /// <summary>Returns the ends of all bridges as JSON for scripts, in world coordinates: [x1, z1, x2, z2].</summary>
    public byte[] SerializeBridges() => JsonSerializer.SerializeToUtf8Bytes(_realm.Roads.FindBridges().Select(static bridge =>
    {
        var (from, to) = (bridge.From + RoadShape.MeetingPoint, bridge.To + RoadShape.MeetingPoint);
        return new[] { from.X, from.Y, to.X, to.Y }.Select(static position => GridSceneDefine.GRID_SIZE * position);
    }));

    /// <summary>The center of a cell in map squares.</summary>
    public static Vector2 GetCellCenter(int row, int column)
    {
        var position = HexCoordinates.RCToWorld(row, column);
        return new Vector2(position.X, position.Z) / GridSceneDefine.GRID_SIZE;
    }

    /// <summary>Stores an item for a cell, both in the map editor's table and in the table of the cell's block.</summary>
    private static void StoreItem<T>(Dictionary<int, T> cells, Dictionary<int, Dictionary<int, T>> blocks, int row, int column, T item)
    {
        var index = GridSceneDefine.GetDataIDByRC(row, column);
        var key = GridSceneDefine.CalcObjRC(index);
        if (!blocks.TryGetValue(key, out var block))
            blocks.Add(key, block = []);
        cells[index] = block[index] = item;
    }

    private void AddStates()
    {
        for (var row = 0; row < _size; row++)
        {
            for (var column = 0; column < _size; column++)
                _sceneData.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row, column)] = GetState(row, column);
        }

        _sceneData.GenRCSubStateDefalutArr();
        byte order = 0;
        foreach (var city in _realm.Cities.OrderBy(static city => city.State).ThenBy(static city => city.Province))
            _sceneData.fullstate_order_dic[GetState(city)] = ++order;
    }

    private byte GetState(int row, int column)
    {
        var center = GetCellCenter(row, column);
        var (x, y) = (Math.Min((int)MathF.Round(center.X), _size), Math.Min((int)MathF.Round(center.Y), _size));
        if (!_roadCells.Contains(row, column))
        {
            switch (_terrain.Waters[x, y])
            {
                case Water.Sea when _terrain.DistanceToLand[x, y] > 3 && IsInsideBorder(row) && IsInsideBorder(column):
                    return column < _size / 2 ? WesternSeaState : EasternSeaState;
                case Water.None when !_objects.IsBlocked(center):
                    break;
                case Water.None:
                    return MountainState;
                default:
                    return ClosedWaterState;
            }
        }

        return GetState(_realm.Cities[_realm.Provinces[column, row] - 1]);
    }

    private bool IsInsideBorder(int rowOrColumn) => rowOrColumn >= ClosedBorderWidth && rowOrColumn < _size - ClosedBorderWidth;

    private static byte GetState(City city) => (byte)(city.State << 4 | city.Province);

    private void AddCities()
    {
        foreach (var city in _realm.Cities)
            _sceneData.SetNpcCityPos(city.Id, GridSceneDefine.GetDataIDByRC(city.Y, city.X));
    }

    /// <summary>Adds resource sites. Their level increases with the distance from cities.</summary>
    private void AddResources()
    {
        foreach (var (column, row) in _landUse.ResourceSites)
        {
            _sceneData.GetSubStateByRC(row, column, out var state, out _);
            if (state is 0 or > 10)
                continue;

            if (!_sceneData.grid_res_dic.TryGetValue(state, out var points))
                _sceneData.grid_res_dic.Add(state, points = []);
            var chance = _noise.Sample(column * 3.3f + 9, row * 6.7f);
            var level = 1 + Math.Clamp((int)(_realm.DistanceToCity[column, row] / 22 + 2.5f * chance), 0, 4);
            points[GridSceneDefine.GetDataIDByRC(row, column)] = new GridResInfo(ChooseResource(column, row, chance), (byte)level);
        }
    }

    private byte ChooseResource(int x, int y, float chance)
    {
        const byte food = 0, wood = 1, stone = 2, iron = 3, gold = 4;
        if (_objects.GetDistanceToMountain(new Vector2(x, y)) < 2.5f)
            return chance switch { > 0.25f => iron, < -0.45f => gold, _ => stone };
        return _groundMap.GetGround(x, y) switch
        {
            Ground.Woods => wood,
            Ground.Sand => chance > 0 ? gold : stone,
            Ground.Snow => chance > 0 ? iron : wood,
            Ground.Earth or Ground.Heath => chance > 0.2f ? stone : food,
            _ => chance > 0.3f ? wood : food,
        };
    }

    /// <summary>Stores the ground, except for squares with the most common ground of their block.</summary>
    private void AddGround()
    {
        var blockSize = _size / GridSceneDefine.render_default_rc_cnt;
        for (var block = 0; block < _sceneData.rc_render_default_arr.Length; block++)
        {
            var (firstRow, firstColumn) = (
                block / GridSceneDefine.render_default_rc_cnt * blockSize, block % GridSceneDefine.render_default_rc_cnt * blockSize);
            var squares = new List<(int Row, int Column, uint Layers)>();
            for (var i = 0; i < blockSize * blockSize; i++)
            {
                var (row, column) = (firstRow + i / blockSize, firstColumn + i % blockSize);
                squares.Add((row, column, _groundMap.GetPackedLayers(column, row)));
            }

            var mostCommon = squares.Where(static square => square.Layers < 256).CountBy(static square => square.Layers)
                .OrderByDescending(static count => count.Value).ThenBy(static count => count.Key).FirstOrDefault().Key;
            _sceneData.rc_render_default_arr[block] = (byte)(mostCommon / GroundMap.TilesPerGroundType);
            foreach (var (row, column, layers) in squares)
            {
                if (layers != mostCommon)
                    _sceneData.SetRenderData(row, column, GridLayerData.CreateByUZipCode(layers));
                if (_groundMap.GetWaterCorners(column, row) is > 0 and < GroundMap.AllCorners and var shore)
                    StoreItem(_sceneData.grid_river_dic, _sceneData.grid_rcriver_dic, row, column, new GridRiverData { sub_type = shore });
            }
        }
    }

    /// <remarks>
    /// In the map format, roads only connect at the sides of a square. These roads also connect at its corners, so each square is stored as
    /// a separate link with its own shape.
    /// </remarks>
    private void AddRoads()
    {
        var roads = _realm.Roads;
        for (var row = 0; row < _size; row++)
        {
            for (var column = 0; column < _size; column++)
            {
                var shape = roads.GetShape(column, row);
                if (shape == 0 || _realm.DistanceToCity[column, row] == 0)
                    continue;

                var neighbors = Enumerable.Range(0, 4).Sum(
                    i => roads.GetShape(column + s_sideOffsets[i].X, row + s_sideOffsets[i].Y) != 0 ? 1 << i : 0);
                var link = roads.IsBridge(column, row) ? shape + RoadShape.BridgeBit : shape;
                var road = GridSceneData.GetRoadByZipCode($"1_{link}_0_{s_roadShapesBySides[neighbors]}");
                StoreItem(_sceneData.grid_road_dic, _sceneData.grid_rcroad_dic, row, column, road);
            }
        }
    }

    private void AddObjects()
    {
        foreach (var item in _objects.All)
        {
            var kind = (byte)(item.HasSecondShape ? item.Kind + MountainKind.SecondShapeOffset : item.Kind);
            _sceneData.AddGridObj(new Vector3(item.Position.X, 0, item.Position.Y) * GridSceneDefine.GRID_SIZE, item.Category, kind);
        }
    }

    private void AddDetails()
    {
        foreach (var (position, rotation) in _landUse.Fields)
            AddDetail(_noise.Sample(position.X * 1.9f, position.Y * 2.3f) > 0 ? FieldDetailId : AlternateFieldDetailId, position, rotation);
        foreach (var (position, rotation) in _landUse.Hamlets)
            AddDetail(HamletDetailId, position, rotation);

        const int step = 4;
        for (var row = 0; row < _size; row += step)
        {
            for (var column = 0; column < _size; column += step)
            {
                var chance = _noise.Sample(column * 4.7f, row * 3.9f);
                var position = new Vector2(column + 1.5f * (1 + chance), row + 1.5f * (1 + _noise.Sample(column * 2.3f, row * 5.9f)));
                if (ChooseDetail(position, chance) is not 0 and var kind && !_objects.IsTaken(position, 1))
                    AddDetail(kind, position, 180 + 179 * chance, 1 + 0.3f * chance);
            }
        }
    }

    /// <param name="rotation">The rotation in degrees.</param>
    private void AddDetail(byte detailId, Vector2 position, float rotation, float scale = 1)
    {
        var cell = HexCoordinates.WorldToRC(position.X * GridSceneDefine.GRID_SIZE, position.Y * GridSceneDefine.GRID_SIZE);
        var offset = 100 * GridSceneDefine.GRID_SIZE * (position - GetCellCenter(cell.x, cell.y));
        var index = GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
        _sceneData.AddDetailObj(index, detailId, (byte)(100 * scale), (short)rotation, (short)offset.X, (short)offset.Y);
    }

    /// <summary>The id of the small objects on the ground at a position, such as flowers, or 0 for none.</summary>
    private byte ChooseDetail(Vector2 position, float chance)
    {
        const byte flowers = 1, boulders = 2, grass = 3, reeds = 5, undergrowth = 6, desertPlants = 9;
        if (_terrain.DistanceToWater.Sample(position) < 0.8f || _terrain.DistanceToSnowLine.Sample(position) < 1.2f
            || _realm.DistanceToRoad.Sample(position) < 1.6f || _realm.DistanceToCity.Sample(position) < 3)
        {
            return 0;
        }

        return _groundMap.GetGround((int)position.X, (int)position.Y) switch
        {
            Ground.Meadow or Ground.Heath when _terrain.DistanceToWater.Sample(position) < 2.2f => chance > -0.1f ? reeds : (byte)0,
            Ground.Meadow or Ground.Heath => chance switch { < -0.75f => boulders, < -0.1f => grass, _ => flowers },
            Ground.Woods => chance < -0.2f ? undergrowth : (byte)0,
            Ground.Sand => chance switch { > 0.4f => desertPlants, < -0.5f => boulders, _ => 0 },
            Ground.Rock or Ground.Earth => chance switch { > 0.1f => boulders, < -0.5f => grass, _ => 0 },
            _ => 0,
        };
    }
}
