using System.Runtime.InteropServices;

namespace Platform;

public sealed partial class Mesh
{
    private bool _isOnlyOnGpu;

    internal IDisposable? GpuCopy { get; set; }

    /// <summary>Whether the CPU copy is released after the upload. Reset when code changes the mesh or reads it back.</summary>
    internal bool CanReleaseCpuCopy { get; set; }

    /// <summary>This mesh, with arrays that were read back from the GPU if necessary.</summary>
    private Mesh WithCpuCopy
    {
        get
        {
            if (_isOnlyOnGpu)
                FetchArrays();
            return this;
        }
    }

    /// <summary>Releases the CPU copy of the arrays after they were uploaded, if <see cref="CanReleaseCpuCopy"/> is true.</summary>
    internal void ReleaseCpuCopy()
    {
        if (!CanReleaseCpuCopy)
            return;

        _isOnlyOnGpu = true;
        _vertices.Release();
        _normals.Release();
        _colors.Release();
        _tangents.Release();
        foreach (ref var uvs in _uvs.AsSpan())
            uvs.Release();
        _triangles.Release();
    }

    private void FetchArrays()
    {
        (_isOnlyOnGpu, CanReleaseCpuCopy) = (false, false);
        var offset = 0;
        FetchArray(ref _vertices, ref offset);
        FetchArray(ref _normals, ref offset);
        FetchArray(ref _colors, ref offset);
        FetchArray(ref _tangents, ref offset);
        foreach (ref var uvs in _uvs.AsSpan())
            FetchArray(ref uvs, ref offset);

        var triangles = new int[_triangles.Count];
        Engine.Current.Graphics.Device.ReadTriangles(this, triangles);
        _triangles = new ArrayPrefix<int>(triangles, null);
    }

    /// <param name="offset">Byte offset of the array in the GPU's vertex data. Afterwards, that of the next array.</param>
    private void FetchArray<T>(ref ArrayPrefix<T> values, ref int offset) where T : unmanaged
    {
        var array = new T[values.Count];
        var bytes = MemoryMarshal.AsBytes(array.AsSpan());
        Engine.Current.Graphics.Device.ReadVertices(this, offset, bytes);
        offset += bytes.Length;
        values = new ArrayPrefix<T>(array, null);
    }
}
