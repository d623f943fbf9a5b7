using System.Runtime.InteropServices;

namespace Platform;

public sealed partial class PropertyBlock
{
    private readonly Dictionary<int, (float[] Floats, int Count)> _arrays = [];

    /// <summary>Sets an array, or one value per instance of an instanced draw, in the order of the matrices.</summary>
    public void SetFloats(int id, ReadOnlySpan<float> values)
    {
        var floats = _arrays.GetValueOrDefault(id).Floats;
        if (floats == null || floats.Length < values.Length)
            floats = new float[Math.Max(values.Length, 16)];
        values.CopyTo(floats);
        _arrays[id] = (floats, values.Length);
        Version++;
    }

    /// <inheritdoc cref="SetFloats"/>
    public void SetVectors(int id, ReadOnlySpan<Vector4> values) => SetFloats(id, MemoryMarshal.Cast<Vector4, float>(values));

    /// <summary>Returns the floats of an array. Empty if it isn't set.</summary>
    internal ReadOnlySpan<float> GetArray(int id)
    {
        var (floats, count) = _arrays.GetValueOrDefault(id);
        return floats.AsSpan(0, count);
    }

    /// <summary>Returns the first <paramref name="count"/> floats of an array. Empty if the array has fewer.</summary>
    internal ReadOnlySpan<float> GetArray(int id, int count)
    {
        var floats = GetArray(id);
        return floats.Length < count ? default : floats[..count];
    }
}
