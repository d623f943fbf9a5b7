using System.Runtime.InteropServices;

namespace Platform;

public sealed partial class PropertyBlock
{
    private readonly Dictionary<int, (float[] Numbers, int Count)> _arrays = [];

    /// <summary>Sets an array, or one value for each figure of an instanced draw in the order of their matrices.</summary>
    public void SetFloats(int id, ReadOnlySpan<float> values)
    {
        var numbers = _arrays.GetValueOrDefault(id).Numbers;
        if (numbers == null || numbers.Length < values.Length)
            numbers = new float[Math.Max(values.Length, 16)];
        values.CopyTo(numbers);
        _arrays[id] = (numbers, values.Length);
        Version++;
    }

    /// <inheritdoc cref="SetFloats"/>
    public void SetVectors(int id, ReadOnlySpan<Vector4> values) => SetFloats(id, MemoryMarshal.Cast<Vector4, float>(values));

    /// <summary>The numbers of an array as they were set; empty when it was not.</summary>
    internal ReadOnlySpan<float> GetArray(int id)
    {
        var (numbers, count) = _arrays.GetValueOrDefault(id);
        return numbers.AsSpan(0, count);
    }

    /// <summary>The first numbers of an array; empty when there are fewer.</summary>
    internal ReadOnlySpan<float> GetArray(int id, int count)
    {
        var numbers = GetArray(id);
        return numbers.Length < count ? default : numbers[..count];
    }
}
