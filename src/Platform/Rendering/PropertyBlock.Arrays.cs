using System.Runtime.InteropServices;

namespace Platform;

public sealed partial class PropertyBlock
{
    private readonly Dictionary<int, float[]> _arrays = [];

    /// <summary>Sets one value for each figure of an instanced draw, in the order of their matrices.</summary>
    public void SetFloats(int id, ReadOnlySpan<float> values)
    {
        if (!_arrays.TryGetValue(id, out var array) || array.Length < values.Length)
            _arrays[id] = array = new float[Math.Max(values.Length, 16)];
        values.CopyTo(array);
        Version++;
    }

    /// <inheritdoc cref="SetFloats"/>
    public void SetVectors(int id, ReadOnlySpan<Vector4> values) => SetFloats(id, MemoryMarshal.Cast<Vector4, float>(values));

    /// <summary>The first values as set; empty when there are fewer.</summary>
    internal ReadOnlySpan<float> GetArray(int id, int count) =>
        _arrays.TryGetValue(id, out var array) && array.Length >= count ? array.AsSpan(0, count) : default;
}
