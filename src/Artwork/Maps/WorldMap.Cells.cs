using GameEngine.SceneNS;

namespace Artwork.Maps;

// The logical data of the cells: states, cities and resource sites.
internal sealed partial class WorldMap
{
    /// <summary>State values of cells that are closed to armies.</summary>
    private const byte ClosedWater = 1;
    private const byte Mountains = 2;

    /// <summary>The open sea in the west and in the east, for ships.</summary>
    private const byte WesternWater = 11 << 4;
    private const byte EasternWater = 12 << 4;

    private const int ClosedBorder = 3 * BlockSize;

    private void AddStates()
    {
        for (var row = 0; row < _size; row++)
        {
            for (var column = 0; column < _size; column++)
                _data.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row, column)] = StateOf(row, column);
        }

        _data.GenRCSubStateDefalutArr();
        byte order = 0;
        foreach (var city in _realm.All.OrderBy(static city => city.State).ThenBy(static city => city.Part))
            _data.fullstate_order_dic[StateOf(city)] = ++order;
    }

    private byte StateOf(int row, int column)
    {
        var middle = MiddleOf(row, column);
        var (x, y) = (Math.Min((int)MathF.Round(middle.X), _size), Math.Min((int)MathF.Round(middle.Y), _size));
        if (!_roadCells.Contains(row, column))
        {
            switch (_terrain.Waters[x, y])
            {
                case Water.Sea when _terrain.ToLand[x, y] > 3 && IsOpen(row) && IsOpen(column):
                    return column < _size / 2 ? WesternWater : EasternWater;
                case Water.None when !_pieces.IsBlocked(middle):
                    break;
                case Water.None:
                    return Mountains;
                default:
                    return ClosedWater;
            }
        }

        return StateOf(_realm.All[_realm.Provinces[column, row] - 1]);
    }

    private bool IsOpen(int rowOrColumn) => rowOrColumn >= ClosedBorder && rowOrColumn < _size - ClosedBorder;

    private static byte StateOf(City city) => (byte)(city.State << 4 | city.Part);

    private void AddCities()
    {
        foreach (var city in _realm.All)
            _data.SetNpcCityPos(city.Id, GridSceneDefine.GetDataIDByRC(city.Y, city.X));
    }

    /// <summary>Adds resource sites. Their level increases with the distance from cities.</summary>
    private void AddResources()
    {
        foreach (var (column, row) in _farms.Works)
        {
            _data.GetSubStateByRC(row, column, out var state, out _);
            if (state is 0 or > 10)
                continue;

            if (!_data.grid_res_dic.TryGetValue(state, out var points))
                _data.grid_res_dic.Add(state, points = []);
            var chance = _noise.At(column * 3.3f + 9, row * 6.7f);
            var level = 1 + Math.Clamp((int)(_realm.ToCity[column, row] / 22 + 2.5f * chance), 0, 4);
            points[GridSceneDefine.GetDataIDByRC(row, column)] = new GridResInfo(ResourceAt(column, row, chance), (byte)level);
        }
    }

    private byte ResourceAt(int x, int y, float chance)
    {
        const byte food = 0, wood = 1, stone = 2, iron = 3, gold = 4;
        if (_pieces.ToMountain(new Vector2(x, y)) < 2.5f)
            return chance switch { > 0.25f => iron, < -0.45f => gold, _ => stone };
        return _grounds.At(x, y) switch
        {
            Ground.Woods => wood,
            Ground.Sand => chance > 0 ? gold : stone,
            Ground.Snow => chance > 0 ? iron : wood,
            Ground.Earth or Ground.Heath => chance > 0.2f ? stone : food,
            _ => chance > 0.3f ? wood : food,
        };
    }
}
