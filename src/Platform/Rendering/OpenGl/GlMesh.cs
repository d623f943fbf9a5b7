using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Platform;

/// <summary>A mesh's GPU buffers: the vertex arrays back to back, and the indices. They are reused when the mesh changes.</summary>
internal sealed unsafe class GlMesh : GlObject
{
    private readonly GL _gl;
    private readonly uint _vertexArray;
    private readonly uint _vertexBuffer;
    private readonly uint _indexBuffer;
    private nuint _vertexCapacity;
    private nuint _indexCapacity;
    private int _uploadedVersion = -1;
    private int _uploadedTrianglesVersion = -1;

    public GlMesh(GL gl, GlDeletionQueue deletions) : base(deletions)
    {
        _gl = gl;
        _vertexArray = gl.GenVertexArray();
        _vertexBuffer = gl.GenBuffer();
        _indexBuffer = gl.GenBuffer();
    }

    /// <summary>Binds the mesh for drawing and uploads its changes.</summary>
    public void Bind(Mesh mesh)
    {
        _gl.BindVertexArray(_vertexArray);
        if (_uploadedVersion == mesh.Version)
            return;

        _uploadedVersion = mesh.Version;
        UploadVertices(mesh);
        if (_uploadedTrianglesVersion == mesh.TrianglesVersion)
            return;

        _uploadedTrianglesVersion = mesh.TrianglesVersion;
        UploadTriangles(mesh.Triangles);
        mesh.ReleaseCpuCopy();
    }

    public void ReadVertices(int offset, Span<byte> bytes) => ReadBuffer(_vertexBuffer, offset, bytes);

    public void ReadTriangles(Span<int> triangles) => ReadBuffer(_indexBuffer, 0, MemoryMarshal.AsBytes(triangles));

    protected override void QueueDeletion(GlDeletionQueue deletions)
    {
        deletions.AddVertexArray(_vertexArray);
        deletions.AddBuffer(_vertexBuffer);
        deletions.AddBuffer(_indexBuffer);
    }

    private void ReadBuffer(uint buffer, int offset, Span<byte> bytes)
    {
        _gl.BindBuffer(BufferTargetARB.CopyReadBuffer, buffer);
        fixed (byte* data = bytes)
            _gl.GetBufferSubData(BufferTargetARB.CopyReadBuffer, offset, (nuint)bytes.Length, data);
    }

    private void UploadVertices(Mesh mesh)
    {
        var size = GetByteCount(mesh.Vertices) + GetByteCount(mesh.Normals) + GetByteCount(mesh.Colors) + GetByteCount(mesh.Tangents)
            + GetByteCount(mesh.BoneIndices) + GetByteCount(mesh.BoneWeights);
        for (var i = 0; i < Mesh.UvChannelCount; i++)
            size += GetByteCount(mesh.GetUvs(i));

        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertexBuffer);
        EnsureBufferCapacity(BufferTargetARB.ArrayBuffer, ref _vertexCapacity, size);
        nint offset = 0;
        var count = mesh.Vertices.Length;
        WriteAttribute(VertexAttributes.Position, mesh.Vertices, count, ref offset);
        WriteAttribute(VertexAttributes.Normal, mesh.Normals, count, ref offset);
        WriteAttribute(VertexAttributes.Color, mesh.Colors, count, ref offset);
        WriteAttribute(VertexAttributes.Tangent, mesh.Tangents, count, ref offset);
        for (var i = 0; i < Mesh.UvChannelCount; i++)
            WriteAttribute(VertexAttributes.Uvs[i], mesh.GetUvs(i), count, ref offset);

        // Meshes without bones leave these slots to instanced draws.
        if (mesh.BoneIndices.IsEmpty)
            return;

        WriteAttribute(VertexAttributes.BoneIndices, mesh.BoneIndices, count, ref offset);
        WriteAttribute(VertexAttributes.BoneWeights, mesh.BoneWeights, count, ref offset);
    }

    private void UploadTriangles(ReadOnlySpan<int> triangles)
    {
        _gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indexBuffer);
        EnsureBufferCapacity(BufferTargetARB.ElementArrayBuffer, ref _indexCapacity, GetByteCount(triangles));
        fixed (int* data = triangles)
            _gl.BufferSubData(BufferTargetARB.ElementArrayBuffer, 0, GetByteCount(triangles), data);
    }

    /// <summary>Buffer orphaning: allocates new memory, instead of waiting until the GPU has read the old memory.</summary>
    private void EnsureBufferCapacity(BufferTargetARB target, ref nuint capacity, nuint size)
    {
        if (size > capacity)
            capacity = capacity == 0 ? size : size + size / 2;
        _gl.BufferData(target, capacity, null, BufferUsageARB.DynamicDraw);
    }

    private void WriteAttribute<T>(VertexAttribute attribute, ReadOnlySpan<T> values, int vertexCount, ref nint offset) where T : unmanaged
    {
        if (values.Length < vertexCount || vertexCount == 0)
        {
            _gl.DisableVertexAttribArray(attribute.Slot);
            return;
        }

        fixed (T* data = values)
            _gl.BufferSubData(BufferTargetARB.ArrayBuffer, offset, GetByteCount(values), data);
        _gl.EnableVertexAttribArray(attribute.Slot);
        _gl.VertexAttribPointer(attribute.Slot, attribute.ComponentCount, VertexAttribPointerType.Float, false, 0, (void*)offset);
        offset += (nint)GetByteCount(values);
    }

    private static nuint GetByteCount<T>(ReadOnlySpan<T> values) where T : unmanaged =>
        (nuint)MemoryMarshal.AsBytes(values).Length;
}
