using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Platform;

internal sealed unsafe partial class GlDevice
{
    /// <summary>Shaders read only the first three rows of a matrix. The fourth is always (0, 0, 0, 1).</summary>
    private const int FloatsPerMatrix = 12;

    private readonly uint _instanceBuffer;
    private readonly float[] _boneData = new float[Mesh.MaxBones * FloatsPerMatrix];
    private float[] _instanceData = [];

    /// <summary>Writes the instances' data back to back and binds it to the current mesh.</summary>
    private void UploadInstances(InstanceLayout layout, in DrawCall call)
    {
        var stride = layout.FloatsPerInstance;
        var size = call.InstanceMatrices.Length * stride;
        if (_instanceData.Length < size)
            _instanceData = new float[size];

        WriteMatrices(call.InstanceMatrices, _instanceData, stride);
        foreach (var (property, offset) in layout.Properties)
            WriteProperty(property, call, _instanceData.AsSpan(FloatsPerMatrix + offset), stride);

        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _instanceBuffer);
        fixed (float* data = _instanceData)
            _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(size * sizeof(float)), data, BufferUsageARB.StreamDraw);

        for (var i = 0; i < VertexAttributes.InstanceMatrix.Length + layout.PropertySlotCount; i++)
        {
            var slot = VertexAttributes.InstanceMatrix[0].Slot + (uint)i;
            _gl.EnableVertexAttribArray(slot);
            _gl.VertexAttribPointer(slot, 4, VertexAttribPointerType.Float, false, (uint)(stride * sizeof(float)), (void*)(i * 16));
            _gl.VertexAttribDivisor(slot, 1);
        }
    }

    /// <summary>Sets the bone matrices of a skinned mesh. Bones beyond the maximum are ignored.</summary>
    private void SetBoneMatrices(int location, ReadOnlySpan<Matrix4x4> boneMatrices)
    {
        boneMatrices = boneMatrices[..Math.Min(boneMatrices.Length, Mesh.MaxBones)];
        WriteMatrices(boneMatrices, _boneData, FloatsPerMatrix);
        fixed (float* data = _boneData)
            _gl.Uniform4(location, (uint)boneMatrices.Length * 3, data);
    }

    private static void WriteMatrices(ReadOnlySpan<Matrix4x4> matrices, Span<float> target, int stride)
    {
        for (var i = 0; i < matrices.Length; i++)
        {
            // Points are row vectors, so each transformed coordinate needs one column.
            var columns = Matrix4x4.Transpose(matrices[i]);
            var rows = MemoryMarshal.Cast<float, Vector4>(target.Slice(i * stride, FloatsPerMatrix));
            (rows[0], rows[1], rows[2]) = (columns.X, columns.Y, columns.Z);
        }
    }

    /// <summary>Writes a property's value for each instance. Without an array of values, all instances share one.</summary>
    private static void WriteProperty(ShaderProperty property, in DrawCall call, Span<float> target, int stride)
    {
        var size = property.Kind == ShaderValueKind.Float ? 1 : 4;
        var count = call.InstanceMatrices.Length;
        var values = call.PropertyOverrides == null ? default : call.PropertyOverrides.GetArray(property.Id, count * size);
        var shared = FindVector(call, property.Id, property.Default);
        for (var i = 0; i < count; i++)
        {
            for (var j = 0; j < size; j++)
                target[i * stride + j] = values.IsEmpty ? shared[j] : values[i * size + j];
        }
    }
}
