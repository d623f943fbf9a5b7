using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Values of shader properties, by ID. Properties that a shader doesn't have are ignored.</summary>
public sealed class PropertyBlock
{
    private readonly Dictionary<int, (float[] Floats, int Count)> _arrays = [];

    internal Dictionary<int, Vector4> Vectors { get; } = [];

    internal Dictionary<int, Matrix4x4> Matrices { get; } = [];

    internal Dictionary<int, Texture?> Textures { get; } = [];

    public void SetFloat(string name, float value) => SetFloat(Shader.PropertyId(name), value);

    public void SetFloat(int propertyId, float value) => SetVector(propertyId, new Vector4(value, 0, 0, 0));

    public void SetVector(string name, Vector4 value) => SetVector(Shader.PropertyId(name), value);

    public void SetVector(int propertyId, Vector4 value) => Vectors[propertyId] = value;

    public void SetColor(string name, Color value) => SetVector(Shader.PropertyId(name), value.ToVector4());

    public void SetMatrix(int propertyId, Matrix4x4 value) => Matrices[propertyId] = value;

    public void SetTexture(string name, Texture? value) => SetTexture(Shader.PropertyId(name), value);

    public void SetTexture(int propertyId, Texture? value) => Textures[propertyId] = value;

    /// <summary>Sets an array, or one value per instance of an instanced draw, in the order of the matrices.</summary>
    public void SetFloats(int propertyId, ReadOnlySpan<float> values)
    {
        var floats = _arrays.GetValueOrDefault(propertyId).Floats;
        if (floats == null || floats.Length < values.Length)
            floats = new float[Math.Max(values.Length, 16)];
        values.CopyTo(floats);
        _arrays[propertyId] = (floats, values.Length);
    }

    /// <inheritdoc cref="SetFloats"/>
    public void SetVectors(int propertyId, ReadOnlySpan<Vector4> values) =>
        SetFloats(propertyId, MemoryMarshal.Cast<Vector4, float>(values));

    public float GetFloat(int propertyId) => Vectors.GetValueOrDefault(propertyId).X;

    public Vector4 GetVector(int propertyId) => Vectors.GetValueOrDefault(propertyId);

    public Matrix4x4 GetMatrix(int propertyId) => Matrices.GetValueOrDefault(propertyId, Matrix4x4.Identity);

    public Texture? GetTexture(int propertyId) => Textures.GetValueOrDefault(propertyId);

    public void Clear()
    {
        Vectors.Clear();
        Matrices.Clear();
        Textures.Clear();
        _arrays.Clear();
    }

    /// <summary>Replaces all values with copies of the other block's values.</summary>
    public void CopyFrom(PropertyBlock other)
    {
        // Code may change a renderer's own block and set it again. Copying it to itself would clear it.
        if (other == this)
            return;

        Copy(other.Vectors, Vectors);
        Copy(other.Matrices, Matrices);
        Copy(other.Textures, Textures);
        _arrays.Clear();
        foreach (var id in other._arrays.Keys)
            SetFloats(id, other.GetArray(id));
    }

    /// <summary>Returns the floats of an array. Empty if it isn't set.</summary>
    internal ReadOnlySpan<float> GetArray(int propertyId)
    {
        var (floats, count) = _arrays.GetValueOrDefault(propertyId);
        return floats.AsSpan(0, count);
    }

    /// <summary>Returns the first <paramref name="count"/> floats of an array. Empty if the array has fewer.</summary>
    internal ReadOnlySpan<float> GetArray(int propertyId, int count)
    {
        var floats = GetArray(propertyId);
        return floats.Length < count ? default : floats[..count];
    }

    private static void Copy<T>(Dictionary<int, T> from, Dictionary<int, T> to)
    {
        to.Clear();
        foreach (var (id, value) in from)
            to[id] = value;
    }
}
