using System.Runtime.InteropServices;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

// Paints the fog over the cities' territories and blurs it.
public sealed partial class FOBManager
{
    private const int RedChannel = 0;
    private const int GreenChannel = 1;

    private int[] _columnSums = [];

    private bool ShowsBorders => USE_FOR_EDITOR && SHOW_BORD;

    private void Paint()
    {
        var buffer = _pixels!;
        Array.Clear(buffer);
        foreach (var (city, fog) in BigMap3DDataMgr.instance.GetCurSceneData()._fogDic)
        {
            if (fog.fog_id_array == null)
                continue;

            var amount = _statesByCity.GetValueOrDefault(city) switch
            {
                HiddenState => FullFogDensity,
                HalfHiddenState => HalfFogDensity,
                _ => (byte)0,
            };
            FillTexels(buffer, fog.fog_id_array, amount, RedChannel);
            if (ShowsBorders)
                FillTexels(buffer, fog.bord_id_array, 255, GreenChannel);
        }

        Blur(RedChannel);
        if (ShowsBorders)
            Blur(GreenChannel);
        (_pixels, _blurTargetPixels) = (_blurTargetPixels, _pixels);
    }

    /// <summary>Ignores texels outside the texture, because the map's data may have been created for another texture size.</summary>
    private static void FillTexels(Color32[] buffer, int[]? texelIndices, byte value, int channel)
    {
        var bytes = MemoryMarshal.AsBytes(buffer.AsSpan());
        foreach (var texel in texelIndices ?? [])
        {
            if ((uint)texel < (uint)buffer.Length)
                bytes[texel * 4 + channel] = value;
        }
    }

    /// <summary>3 × 3 box blur, clamped at the edges.</summary>
    private void Blur(int channel)
    {
        var size = _size;
        if (_columnSums.Length != size)
            _columnSums = new int[size];
        var from = MemoryMarshal.AsBytes(_pixels.AsSpan())[channel..];
        var to = MemoryMarshal.AsBytes(_blurTargetPixels.AsSpan())[channel..];
        for (var row = 0; row < size; row++)
        {
            // Vertical sums of three texels.
            var below = from[(Math.Max(row - 1, 0) * size * 4)..];
            var center = from[(row * size * 4)..];
            var above = from[(Math.Min(row + 1, size - 1) * size * 4)..];
            var sums = _columnSums.AsSpan();
            for (var x = 0; x < sums.Length; x++)
                sums[x] = below[x * 4] + center[x * 4] + above[x * 4];

            var line = to[(row * size * 4)..];
            line[0] = (byte)((2 * sums[0] + sums[Math.Min(1, size - 1)]) / 9);
            for (var x = 1; x < sums.Length - 1; x++)
                line[x * 4] = (byte)((sums[x - 1] + sums[x] + sums[x + 1]) / 9);
            line[(size - 1) * 4] = (byte)((sums[Math.Max(size - 2, 0)] + 2 * sums[size - 1]) / 9);
        }
    }
}
