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
    private const int LastRegionId = 10;

    /// <summary>The distance from a region's border at which its weather has full strength, in texels.</summary>
    private const int FadeDistance = 12;

    /// <summary>Values for permanent snow and for other land; 0 is unknown.</summary>
    private const byte SnowValue = 255;
    private const byte LandValue = 1;

    private readonly int _texelsPerSide;
    private readonly byte[] _regionIds;
    private readonly byte[] _borderDistances;
    private readonly byte[] _snowMask;

    public WeatherRegions(GridSceneData map)
    {
        _texelsPerSide = map.scene_size / CellsPerTexel;
        _regionIds = new byte[_texelsPerSide * _texelsPerSide];
        _borderDistances = new byte[_texelsPerSide * _texelsPerSide];
        _snowMask = new byte[_texelsPerSide * _texelsPerSide];
        for (var i = 0; i < _regionIds.Length; i++)
        {
            var (row, col) = (i / _texelsPerSide * CellsPerTexel, i % _texelsPerSide * CellsPerTexel);
            map.GetSubStateByRC(row, col, out var state, out _);
            _regionIds[i] = state > LastRegionId ? (byte)0 : state;

            var square = HexCoordinates.WorldToRenderRC(HexCoordinates.RCToWorld(row, col));
            _snowMask[i] = (Ground)map.GetRenderData(square.x, square.y).GetLayerType() switch
            {
                Ground.Water => 0,
                Ground.Snow => SnowValue,
                _ => LandValue,
            };
        }

        FillGaps(_regionIds);
        FillGaps(_snowMask);
        CalculateBorderDistances();
    }

    public byte[] RegionsToPng() => ToPng(_regionIds, _regionIds);

    /// <summary>The red channel is the distance to the next region, the green channel marks permanent snow.</summary>
    public byte[] DistancesToPng() =>
        ToPng(Array.ConvertAll(_borderDistances, static distance => (byte)(distance * 255 / FadeDistance)), _snowMask);

    /// <summary>Fills texels without a value with the nearest value.</summary>
    private void FillGaps(byte[] values) =>
        FloodFill(new Queue<int>(Enumerable.Range(0, values.Length).Where(i => values[i] != 0)), (from, to) =>
        {
            if (values[to] != 0)
                return false;
            values[to] = values[from];
            return true;
        });

    private void CalculateBorderDistances()
    {
        Array.Fill(_borderDistances, (byte)FadeDistance);
        var borders = new Queue<int>();
        for (var i = 0; i < _regionIds.Length; i++)
        {
            if (GetNeighbors(i).All(neighbor => _regionIds[neighbor] == _regionIds[i]))
                continue;

            _borderDistances[i] = 0;
            borders.Enqueue(i);
        }

        FloodFill(borders, (from, to) =>
        {
            if (_borderDistances[to] <= _borderDistances[from] + 1)
                return false;
            _borderDistances[to] = (byte)(_borderDistances[from] + 1);
            return true;
        });
    }

    /// <summary>
    /// Flood fill: calls a function for each neighbor of the given texels, and continues from the neighbors that it has changed.
    /// </summary>
    private void FloodFill(Queue<int> frontier, Func<int, int, bool> tryChange)
    {
        while (frontier.TryDequeue(out var from))
        {
            foreach (var to in GetNeighbors(from))
            {
                if (tryChange(from, to))
                    frontier.Enqueue(to);
            }
        }
    }

    private IEnumerable<int> GetNeighbors(int texel)
    {
        var (x, y) = (texel % _texelsPerSide, texel / _texelsPerSide);
        if (x > 0)
            yield return texel - 1;
        if (x < _texelsPerSide - 1)
            yield return texel + 1;
        if (y > 0)
            yield return texel - _texelsPerSide;
        if (y < _texelsPerSide - 1)
            yield return texel + _texelsPerSide;
    }

    private byte[] ToPng(byte[] reds, byte[] greens)
    {
        var texture = new Texture2D(_texelsPerSide, _texelsPerSide, TextureFormat.Rgb24);
        for (var i = 0; i < reds.Length; i++)
            texture.Pixels[i] = new Color32(reds[i], greens[i], 0, 255);
        return texture.EncodePng();
    }
}
