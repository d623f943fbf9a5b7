using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>
/// Small pictures of the map for its weather: the region of each place, which waters share with the land beside them, and how far
/// it is to the next region.
/// </summary>
internal sealed class WeatherRegions
{
    /// <summary>Cells a side of a texel.</summary>
    private const int Step = 4;
    private const int LastRegion = 10;

    /// <summary>Texels from a region's border to where its weather is full.</summary>
    private const int Fade = 12;

    private readonly int _side;
    private readonly byte[] _regions;
    private readonly byte[] _ways;

    public WeatherRegions(GridSceneData map)
    {
        _side = map.scene_size / Step;
        _regions = new byte[_side * _side];
        _ways = new byte[_side * _side];
        var land = new Queue<int>();
        for (var i = 0; i < _regions.Length; i++)
        {
            map.GetSubStateByRC(i / _side * Step, i % _side * Step, out var state, out _);
            if (state is 0 or > LastRegion)
                continue;

            _regions[i] = state;
            land.Enqueue(i);
        }

        Spread(land, (from, to) =>
        {
            if (_regions[to] != 0)
                return false;
            _regions[to] = _regions[from];
            return true;
        });
        MeasureWays();
    }

    public byte[] RegionsToPng() => ToPng(_regions);

    public byte[] WaysToPng() => ToPng(Array.ConvertAll(_ways, static way => (byte)(way * 255 / Fade)));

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

    private byte[] ToPng(byte[] values)
    {
        var picture = new Texture2D(_side, _side, TextureFormat.Rgb24);
        for (var i = 0; i < values.Length; i++)
            picture.Pixels[i] = new Color32(values[i], values[i], values[i], 255);
        return picture.EncodePng();
    }
}
