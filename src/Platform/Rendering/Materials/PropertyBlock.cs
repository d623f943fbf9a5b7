using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Values of shader properties, by ID. Properties that a shader doesn't have are ignored.</summary>
public sealed class PropertyBlock
{
    private readonly Dictionary<int, (float[] Floats, int Count)> _arrays = [];

    internal Dictionary<int, Vector4> Vectors { get; } = [];

    internal Dictionary<int, Matrix4x4> Matrices { get; } = [];

    internal Dictionary<int, Texture?> Textures { get; } = [];

    internal int Version { get; private set; }

    public void SetFloat(string name, float value) => SetFloat(Shader.PropertyId(name), value);

    public void SetFloat(int id, float value) => SetVector(id, new Vector4(value, 0, 0, 0));

    public void SetVector(string name, Vector4 value) => SetVector(Shader.PropertyId(name), value);

    public void SetVector(int id, Vector4 value)
    {
        Vectors[id] = value;
        Version++;
    }

    public void SetColor(string name, Color value) => SetVector(Shader.PropertyId(name), value.ToVector4());

    public void SetMatrix(int id, Matrix4x4 value)
    {
        Matrices[id] = value;
        Version++;
    }

    public void SetTexture(string name, Texture? value) => SetTexture(Shader.PropertyId(name), value);

    public void SetTexture(int id, Texture? value)
    {
        Textures[id] = value;
        Version++;
    }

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

    public float GetFloat(int id) => Vectors.GetValueOrDefault(id).X;

    public Vector4 GetVector(int id) => Vectors.GetValueOrDefault(id);

    public Matrix4x4 GetMatrix(int id) => Matrices.GetValueOrDefault(id, Matrix4x4.Identity);

    public Texture? GetTexture(int id) => Textures.GetValueOrDefault(id);

    public void Clear()
    {
        Vectors.Clear();
        Matrices.Clear();
        Textures.Clear();
        _arrays.Clear();
        Version++;
    }

    /// <summary>Replaces all values with copies of the other block's values.</summary>
    public void CopyFrom(PropertyBlock other)
    {
        Copy(other.Vectors, Vectors);
        Copy(other.Matrices, Matrices);
        Copy(other.Textures, Textures);
        _arrays.Clear();
        foreach (var id in other._arrays.Keys)
            SetFloats(id, other.GetArray(id));
        Version++;
    }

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

    private static void Copy<T>(Dictionary<int, T> from, Dictionary<int, T> to)
    {
        to.Clear();
        foreach (var (id, value) in from)
            to[id] = value;
    }
}
