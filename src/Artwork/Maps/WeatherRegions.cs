using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>
/// Small pictures of the map for its weather: the region of each place, how far it is to the next one, and where snow never melts.
/// Waters share all that with the land beside them.
/// </summary>
internal sealed class WeatherRegions
{
    /// <summary>Cells a side of a texel.</summary>
    private const int Step = 4;
    private const int LastRegion = 10;

    /// <summary>Texels from a region's border to where its weather is full.</summary>
    private const int Fade = 12;

    /// <summary>Where snow never melts, and elsewhere; 0 is unknown.</summary>
    private const byte Cold = 255;
    private const byte Warm = 1;

    private readonly int _side;
    private readonly byte[] _regions;
    private readonly byte[] _ways;
    private readonly byte[] _climates;

    public WeatherRegions(GridSceneData map)
    {
        _side = map.scene_size / Step;
        _regions = new byte[_side * _side];
        _ways = new byte[_side * _side];
        _climates = new byte[_side * _side];
        for (var i = 0; i < _regions.Length; i++)
        {
            var (row, col) = (i / _side * Step, i % _side * Step);
            map.GetSubStateByRC(row, col, out var state, out _);
            _regions[i] = state > LastRegion ? (byte)0 : state;

            var square = HexCoordinates.WorldToRenderRC(HexCoordinates.RCToWorld(row, col));
            _climates[i] = (Ground)map.GetRenderData(square.x, square.y).GetLayerType() switch
            {
                Ground.Water => 0,
                Ground.Snow => Cold,
                _ => Warm,
            };
        }

        FillGaps(_regions);
        FillGaps(_climates);
        MeasureWays();
    }

    public byte[] RegionsToPng() => ToPng(_regions, _regions);

    /// <summary>Red tells how far it is to the next region, green where snow never melts.</summary>
    public byte[] WaysToPng() => ToPng(Array.ConvertAll(_ways, static way => (byte)(way * 255 / Fade)), _climates);

    /// <summary>Gives texels without a value that of the nearest one that has some.</summary>
    private void FillGaps(byte[] values) =>
        Spread(new Queue<int>(Enumerable.Range(0, values.Length).Where(i => values[i] != 0)), (from, to) =>
        {
            if (values[to] != 0)
                return false;
            values[to] = values[from];
            return true;
        });

    private void MeasureWays()
    {
        Array.Fill(_ways, (byte)Fade);
        var borders = new Queue<int>();
        for (var i = 0; i < _regions.Length; i++)
        {
            if (Neighbours(i).All(near => _regions[near] == _regions[i]))
                continue;

            _ways[i] = 0;
            borders.Enqueue(i);
        }

        Spread(borders, (from, to) =>
        {
            if (_ways[to] <= _ways[from] + 1)
                return false;
            _ways[to] = (byte)(_ways[from] + 1);
            return true;
        });
    }

    /// <summary>Goes from texel to texel as long as the step changes something.</summary>
    private void Spread(Queue<int> open, Func<int, int, bool> step)
    {
        while (open.TryDequeue(out var from))
        {
            foreach (var to in Neighbours(from))
            {
                if (step(from, to))
                    open.Enqueue(to);
            }
        }
    }

    private IEnumerable<int> Neighbours(int texel)
    {
        var (x, y) = (texel % _side, texel / _side);
        if (x > 0)
            yield return texel - 1;
        if (x < _side - 1)
            yield return texel + 1;
        if (y > 0)
            yield return texel - _side;
        if (y < _side - 1)
            yield return texel + _side;
    }

    private byte[] ToPng(byte[] reds, byte[] greens)
    {
        var picture = new Texture2D(_side, _side, TextureFormat.Rgb24);
        for (var i = 0; i < reds.Length; i++)
            picture.Pixels[i] = new Color32(reds[i], greens[i], 0, 255);
        return picture.EncodePng();
    }
}
