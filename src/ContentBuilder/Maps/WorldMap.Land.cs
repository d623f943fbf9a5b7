/*
 * Turns the terrain, roads and pieces into the entries of _data that describe how the map looks.
 * Each of the four Add methods walks over squares or pieces and fills collections of its own;
 * BlockOf finds the part of a dictionary that belongs to a square. The realm, the grounds, the
 * pieces and the noise must be complete before. The realm and the grounds take the column first,
 * but the data takes the row first, and swapping them would mirror the map along its diagonal.
 */
using GameEngine.SceneNS;

namespace ContentBuilder.Maps;

/// <summary>What is seen of the map.</summary>
internal sealed partial class WorldMap
{
    private const int RenderBlock = Size / GridSceneDefine.render_default_rc_cnt;
    private const int TilesOfType = 32;
    private const int FullTile = 15;

    /// <summary>Road shapes by the neighbours with a road: 1 the next column, 2 the last one, 4 the last row, 8 the next one.</summary>
    private static readonly byte[] s_roadShapes = [3, 3, 3, 3, 12, 5, 6, 7, 12, 9, 10, 11, 12, 13, 14, 15];

    /// <summary>Only squares that differ from their block's default take room in the file.</summary>
    private void AddGround()
    {
        for (var block = 0; block < _data.rc_render_default_arr.Length; block++)
        {
            // Blocks are counted row by row, so the quotient gives the block's row and the
            // remainder its column.
            var (firstRow, firstColumn) = (
                block / GridSceneDefine.render_default_rc_cnt * RenderBlock, block % GridSceneDefine.render_default_rc_cnt * RenderBlock);
            var squares = new List<(int Row, int Column, uint Layers)>();
            for (var i = 0; i < RenderBlock * RenderBlock; i++)
            {
                var (row, column) = (firstRow + i / RenderBlock, firstColumn + i % RenderBlock);
                squares.Add((row, column, _grounds.LayersOf(column, row)));
            }

            // Only codes below 256 can become the default, and of equally frequent ones the
            // smallest wins. If no square has such a code, this gives 0, and all squares of the
            // block are written.
            var usual = squares.Where(static square => square.Layers < 256).CountBy(static square => square.Layers)
                .OrderByDescending(static count => count.Value).ThenBy(static count => count.Key).FirstOrDefault().Key;
            // Keeps only the type: a code of 47 is stored as 1.
            _data.rc_render_default_arr[block] = (byte)(usual / TilesOfType);
            foreach (var (row, column, layers) in squares)
            {
                if (layers != usual)
                    _data.SetRenderData(row, column, GridLayerData.CreateByUZipCode(layers));
                // Shapes 1 to 14 get an entry, whether or not the square's layers were written
                // above.
                if (_grounds.ShoreOf(column, row) is > 0 and < FullTile and var shore)
                    BlockOf(_data.grid_rcriver_dic, row, column)[GridSceneDefine.GetDataIDByRC(row, column)] = new GridRiverData { sub_type = shore };
            }
        }
    }

    private void AddRoads()
    {
        for (var row = 0; row < Size; row++)
        {
            for (var column = 0; column < Size; column++)
            {
                if (!_realm.HasRoad(column, row))
                    continue;

                // The sum picks the shape: roads in the next column and the next row give 1 + 8 =
                // 9, shape 9. A road's end with only 4 gets the straight shape 12, and a lone
                // square gets 3. At the edges this asks for squares just outside the map.
                var neighbours = (_realm.HasRoad(column + 1, row) ? 1 : 0) + (_realm.HasRoad(column - 1, row) ? 2 : 0)
                    + (_realm.HasRoad(column, row - 1) ? 4 : 0) + (_realm.HasRoad(column, row + 1) ? 8 : 0);
                BlockOf(_data.grid_rcroad_dic, row, column)[GridSceneDefine.GetDataIDByRC(row, column)] =
                    GridRoadData.CreateByZipCode($"0_{s_roadShapes[neighbours]}");
            }
        }
    }

    private void AddPieces()
    {
        foreach (var (path, kind, place) in _pieces.All)
        {
            // The map's Y becomes the scene's Z. Only the position is scaled; the block is found
            // by the plain square.
            var position = new Vector3(place.X, 0, place.Y) * GridSceneDefine.GRID_SIZE;
            BlockOf(_data.grid_rcobj_dic, (int)place.Y, (int)place.X).Add(new GridObjData { path_type = path, sub_type = kind, pos = position });
        }
    }

    private void AddDetails()
    {
        const int step = 4;
        for (var row = 0; row < Size; row += step)
        {
            for (var column = 0; column < Size; column += step)
            {
                // The same number shifts the detail and later decides its kind, size and turn.
                var chance = _noise.At(column * 4.7f, row * 3.9f);
                // With noise from -1 to 1 the shift is 0 to 3, so a detail stays within its own 4
                // by 4 squares.
                var place = new Vector2(column + 1.5f * (1 + chance), row + 1.5f * (1 + _noise.At(column * 2.3f, row * 5.9f)));
                if (DetailAt(place, chance) is not 0 and var kind && !_pieces.IsTaken(place))
                    AddDetail(kind, place, chance);
            }
        }
    }

    private void AddDetail(byte kind, Vector2 place, float chance)
    {
        var cell = HexCoordinates.WorldToRC(place.X * GridSceneDefine.GRID_SIZE, place.Y * GridSceneDefine.GRID_SIZE);
        // Hundredths of a unit from the cell's middle, which keep a fraction although they are
        // stored as whole numbers.
        var offset = 100 * GridSceneDefine.GRID_SIZE * (place - MiddleOf(cell.x, cell.y));
        BlockOf(_data.grid_rcdetail_dic, cell.x, cell.y).Add(new GridDetailData
        {
            rc_index = GridSceneDefine.GetDataIDByRC(cell.x, cell.y),
            detail_type = kind,
            x_delta = (short)offset.X,
            y_delta = (short)offset.Y,
            scale_fix = (byte)(100 + 30 * chance),
            rot_fix = (short)(180 + 179 * chance),
        });
    }

    /// <summary>The kind of detail at a place; 0 for none.</summary>
    private byte DetailAt(Vector2 place, float chance)
    {
        const byte flowers = 1, stones = 2, tallGrass = 3, field = 4, reeds = 5, trunk = 6;
        if (_terrain.ToWater.At(place) < 0.8f || _realm.ToRoad.At(place) < 1.5f || _realm.ToCity.At(place) < 4)
            return 0;
        // Asked before the kind of ground, so a field gets its crop whatever the chance.
        if (_grounds.IsField((int)place.X, (int)place.Y))
            return field;

        // Meadow near water comes first and also answers when no reeds grow, so flowers and trunks
        // stay at least 2.5 squares from water. Farther off, a chance of -0.5 gives tall grass,
        // and -0.3 to 0.2 leaves the meadow bare.
        return _grounds.At((int)place.X, (int)place.Y) switch
        {
            Ground.Meadow when _terrain.ToWater.At(place) < 2.5f => chance > -0.1f ? reeds : (byte)0,
            Ground.Meadow => chance switch { < -0.6f => trunk, < -0.3f => tallGrass, > 0.2f => flowers, _ => 0 },
            Ground.Rock or Ground.Earth or Ground.Sand => chance > 0.25f ? stones : (byte)0,
            _ => 0,
        };
    }
}
