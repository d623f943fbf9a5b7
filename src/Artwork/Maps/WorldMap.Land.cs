using GameEngine.SceneNS;

namespace Artwork.Maps;

// The visible parts of the map.
internal sealed partial class WorldMap
{
    private const int TilesOfType = 32;
    private const int FullTile = 15;

    /// <summary>Types of details on farmland.</summary>
    private const byte FieldDetail = 4;
    private const byte HamletDetail = 7;
    private const byte OtherFieldDetail = 8;

    private static readonly (int X, int Y)[] s_sides = [(1, 0), (-1, 0), (0, -1), (0, 1)];

    /// <summary>The road shape for each combination of sides with a road. The bits of the index are the sides.</summary>
    private static readonly byte[] s_roadShapes = [3, 3, 3, 3, 12, 5, 6, 7, 12, 9, 10, 11, 12, 13, 14, 15];

    /// <summary>Only squares that differ from the default of their block are stored.</summary>
    private void AddGround()
    {
        var blockSize = _size / GridSceneDefine.render_default_rc_cnt;
        for (var block = 0; block < _data.rc_render_default_arr.Length; block++)
        {
            var (firstRow, firstColumn) = (
                block / GridSceneDefine.render_default_rc_cnt * blockSize, block % GridSceneDefine.render_default_rc_cnt * blockSize);
            var squares = new List<(int Row, int Column, uint Layers)>();
            for (var i = 0; i < blockSize * blockSize; i++)
            {
                var (row, column) = (firstRow + i / blockSize, firstColumn + i % blockSize);
                squares.Add((row, column, _grounds.LayersOf(column, row)));
            }

            var mostCommon = squares.Where(static square => square.Layers < 256).CountBy(static square => square.Layers)
                .OrderByDescending(static count => count.Value).ThenBy(static count => count.Key).FirstOrDefault().Key;
            _data.rc_render_default_arr[block] = (byte)(mostCommon / TilesOfType);
            foreach (var (row, column, layers) in squares)
            {
                if (layers != mostCommon)
                    _data.SetRenderData(row, column, GridLayerData.CreateByUZipCode(layers));
                if (_grounds.ShoreOf(column, row) is > 0 and < FullTile and var shore)
                    Put(_data.grid_river_dic, _data.grid_rcriver_dic, row, column, new GridRiverData { sub_type = shore });
            }
        }
    }

    /// <summary>Adds the roads.</summary>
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
                var shape = roads.ShapeAt(column, row);
                if (shape == 0 || _realm.ToCity[column, row] == 0)
                    continue;

                var neighbors = Enumerable.Range(0, 4).Sum(i => roads.ShapeAt(column + s_sides[i].X, row + s_sides[i].Y) != 0 ? 1 << i : 0);
                var link = roads.IsBridge(column, row) ? shape + RoadShape.Bridge : shape;
                var road = GridSceneData.GetRoadByZipCode($"1_{link}_0_{s_roadShapes[neighbors]}");
                Put(_data.grid_road_dic, _data.grid_rcroad_dic, row, column, road);
            }
        }
    }

    private void AddPieces()
    {
        foreach (var piece in _pieces.All)
        {
            var kind = (byte)(piece.HasSecondShape ? piece.Kind + MountainKind.ToSecondShape : piece.Kind);
            _data.AddGridObj(new Vector3(piece.Place.X, 0, piece.Place.Y) * GridSceneDefine.GRID_SIZE, piece.Path, kind);
        }
    }

    private void AddDetails()
    {
        foreach (var (place, turn) in _farms.Fields)
            AddDetail(_noise.At(place.X * 1.9f, place.Y * 2.3f) > 0 ? FieldDetail : OtherFieldDetail, place, turn);
        foreach (var (place, turn) in _farms.Hamlets)
            AddDetail(HamletDetail, place, turn);

        const int step = 4;
        for (var row = 0; row < _size; row += step)
        {
            for (var column = 0; column < _size; column += step)
            {
                var chance = _noise.At(column * 4.7f, row * 3.9f);
                var place = new Vector2(column + 1.5f * (1 + chance), row + 1.5f * (1 + _noise.At(column * 2.3f, row * 5.9f)));
                if (DetailAt(place, chance) is not 0 and var kind && !_pieces.IsTaken(place, 1))
                    AddDetail(kind, place, 180 + 179 * chance, 1 + 0.3f * chance);
            }
        }
    }

    /// <param name="turn">The rotation in degrees.</param>
    private void AddDetail(byte kind, Vector2 place, float turn, float size = 1)
    {
        var cell = HexCoordinates.WorldToRC(place.X * GridSceneDefine.GRID_SIZE, place.Y * GridSceneDefine.GRID_SIZE);
        var offset = 100 * GridSceneDefine.GRID_SIZE * (place - MiddleOf(cell.x, cell.y));
        var index = GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
        _data.AddDetailObj(index, kind, (byte)(100 * size), (short)turn, (short)offset.X, (short)offset.Y);
    }

    /// <summary>The type of detail at a position, or 0 for none.</summary>
    private byte DetailAt(Vector2 place, float chance)
    {
        const byte flowers = 1, boulders = 2, grass = 3, reeds = 5, undergrowth = 6, desertPlants = 9;
        if (_terrain.ToWater.At(place) < 0.8f || _terrain.ToSnowLine.At(place) < 1.2f
            || _realm.ToRoad.At(place) < 1.6f || _realm.ToCity.At(place) < 3)
        {
            return 0;
        }

        return _grounds.At((int)place.X, (int)place.Y) switch
        {
            Ground.Meadow or Ground.Heath when _terrain.ToWater.At(place) < 2.2f => chance > -0.1f ? reeds : (byte)0,
            Ground.Meadow or Ground.Heath => chance switch { < -0.75f => boulders, < -0.1f => grass, _ => flowers },
            Ground.Woods => chance < -0.2f ? undergrowth : (byte)0,
            Ground.Sand => chance switch { > 0.4f => desertPlants, < -0.5f => boulders, _ => 0 },
            Ground.Rock or Ground.Earth => chance switch { > 0.1f => boulders, < -0.5f => grass, _ => 0 },
            _ => 0,
        };
    }
}
