using System.Runtime.InteropServices;

namespace Platform;

public sealed partial class Mesh
{
    private bool _isOnlyOnGpu;

    internal IDisposable? GpuCopy { get; set; }

    /// <summary>Whether code has neither changed nor read the arrays since the mesh was loaded or combined.</summary>
    internal bool IsUntouched { get; set; }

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

    /// <summary>Releases the CPU copy of the arrays after they were uploaded, unless code has changed or read them.</summary>
    internal void ReleaseCpuCopy()
    {
        if (!IsUntouched)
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
        (_isOnlyOnGpu, IsUntouched) = (false, false);
        var offset = 0;
        Fetch(ref _vertices, ref offset);
        Fetch(ref _normals, ref offset);
        Fetch(ref _colors, ref offset);
        Fetch(ref _tangents, ref offset);
        foreach (ref var uvs in _uvs.AsSpan())
            Fetch(ref uvs, ref offset);

        var triangles = new int[_triangles.Count];
        Engine.Current.Graphics.Device.ReadTriangles(this, triangles);
        _triangles = new Values<int>(triangles, null);
    }

    /// <param name="offset">Byte offset in the GPU's vertex data. Moved past the array.</param>
    private void Fetch<T>(ref Values<T> values, ref int offset) where T : unmanaged
    {
        var array = new T[values.Count];
        var bytes = MemoryMarshal.AsBytes(array.AsSpan());
        Engine.Current.Graphics.Device.ReadVertices(this, offset, bytes);
        offset += bytes.Length;
        values = new Values<T>(array, null);
    }
}
