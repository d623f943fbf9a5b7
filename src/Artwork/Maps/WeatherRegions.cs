using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>
/// Small textures that define the regions for the map's weather: the region of each position, the distance to the next region, and
/// permanent snow.
/// </summary>
/// <remarks>Water has the values of the nearest land.</remarks>
internal sealed class WeatherRegions
{
    /// <summary>A texel covers 4 × 4 cells.</summary>
    private const int CellsPerTexel = 4;
    private const int LastRegion = 10;

    /// <summary>The distance from a region's border at which its weather has full strength, in texels.</summary>
    private const int FadeDistance = 12;

    /// <summary>Values for permanent snow and for other land; 0 is unknown.</summary>
    private const byte SnowValue = 255;
    private const byte LandValue = 1;

    private readonly int _side;
    private readonly byte[] _regions;
    private readonly byte[] _distances;
    private readonly byte[] _climates;

    public WeatherRegions(GridSceneData map)
    {
        _side = map.scene_size / CellsPerTexel;
        _regions = new byte[_side * _side];
        _distances = new byte[_side * _side];
        _climates = new byte[_side * _side];
        for (var i = 0; i < _regions.Length; i++)
        {
            var (row, col) = (i / _side * CellsPerTexel, i % _side * CellsPerTexel);
            map.GetSubStateByRC(row, col, out var state, out _);
            _regions[i] = state > LastRegion ? (byte)0 : state;

            var square = HexCoordinates.WorldToRenderRC(HexCoordinates.RCToWorld(row, col));
            _climates[i] = (Ground)map.GetRenderData(square.x, square.y).GetLayerType() switch
            {
                Ground.Water => 0,
                Ground.Snow => SnowValue,
                _ => LandValue,
            };
        }

        FillGaps(_regions);
        FillGaps(_climates);
        MeasureDistances();
    }

    public byte[] RegionsToPng() => ToPng(_regions, _regions);

    /// <summary>The red channel is the distance to the next region, the green channel marks permanent snow.</summary>
    public byte[] DistancesToPng() => ToPng(Array.ConvertAll(_distances, static distance => (byte)(distance * 255 / FadeDistance)), _climates);

    /// <summary>Fills texels without a value with the nearest value.</summary>
    private void FillGaps(byte[] values) =>
        FloodFill(new Queue<int>(Enumerable.Range(0, values.Length).Where(i => values[i] != 0)), (from, to) =>
        {
            if (values[to] != 0)
                return false;
            values[to] = values[from];
            return true;
        });

    private void MeasureDistances()
    {
        Array.Fill(_distances, (byte)FadeDistance);
        var borders = new Queue<int>();
        for (var i = 0; i < _regions.Length; i++)
        {
            if (GetNeighbors(i).All(neighbor => _regions[neighbor] == _regions[i]))
                continue;

            _distances[i] = 0;
            borders.Enqueue(i);
        }

        FloodFill(borders, (from, to) =>
        {
            if (_distances[to] <= _distances[from] + 1)
                return false;
            _distances[to] = (byte)(_distances[from] + 1);
            return true;
        });
    }

    /// <summary>
    /// Flood fill: calls a function for each neighbor of the given texels, and continues from the neighbors that it has changed.
    /// </summary>
    private void FloodFill(Queue<int> open, Func<int, int, bool> step)
    {
        while (open.TryDequeue(out var from))
        {
            foreach (var to in GetNeighbors(from))
            {
                if (step(from, to))
                    open.Enqueue(to);
            }
        }
    }

    private IEnumerable<int> GetNeighbors(int texel)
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
        var texture = new Texture2D(_side, _side, TextureFormat.Rgb24);
        for (var i = 0; i < reds.Length; i++)
            texture.Pixels[i] = new Color32(reds[i], greens[i], 0, 255);
        return texture.EncodePng();
    }
}
