using System.Runtime.CompilerServices;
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
        {
            var target = _instanceData.AsSpan(FloatsPerMatrix + offset);
            if (property.Kind == ShaderValueKind.Float)
                WriteInstanceFloats(property, call, target, stride);
            else
                WriteInstanceVectors(property, call, target, stride);
        }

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
            MemoryMarshal.Write(MemoryMarshal.AsBytes(target.Slice(i * stride, FloatsPerMatrix)), new MatrixRows(columns));
        }
    }

    private static void WriteInstanceFloats(ShaderProperty property, in DrawCall call, Span<float> target, int stride)
    {
        var count = call.InstanceMatrices.Length;
        var values = call.PropertyOverrides == null ? default : call.PropertyOverrides.GetArray(property.Id, count);
        if (values.IsEmpty)
        {
            var shared = FindVector(call, property.Id, property.Default).X;
            for (var i = 0; i < count; i++)
                target[i * stride] = shared;
            return;
        }

        WriteStrided(values, target, stride);
    }

    private static void WriteInstanceVectors(ShaderProperty property, in DrawCall call, Span<float> target, int stride)
    {
        var count = call.InstanceMatrices.Length;
        var values = call.PropertyOverrides == null ? default : MemoryMarshal.Cast<float, Vector4>(call.PropertyOverrides.GetArray(property.Id, count * 4));
        if (!values.IsEmpty)
        {
            WriteStrided(values, target, stride);
            return;
        }

        var shared = FindVector(call, property.Id, property.Default);
        for (var i = 0; i < count; i++)
            shared.CopyTo(target[(i * stride)..]);
    }

    /// <summary>Writes one value per instance. The bounds are checked only once, since there may be many instances.</summary>
    private static void WriteStrided<T>(ReadOnlySpan<T> values, Span<float> target, int stride) where T : unmanaged
    {
        _ = target[(values.Length - 1) * stride + sizeof(T) / sizeof(float) - 1];
        ref var first = ref Unsafe.As<float, byte>(ref MemoryMarshal.GetReference(target));
        for (var i = 0; i < values.Length; i++)
            Unsafe.WriteUnaligned(ref Unsafe.Add(ref first, i * stride * sizeof(float)), values[i]);
    }

    [StructLayout(LayoutKind.Sequential)]
    private readonly struct MatrixRows(in Matrix4x4 matrix)
    {
        private readonly Vector4 _x = new(matrix.M11, matrix.M12, matrix.M13, matrix.M14);
        private readonly Vector4 _y = new(matrix.M21, matrix.M22, matrix.M23, matrix.M24);
        private readonly Vector4 _z = new(matrix.M31, matrix.M32, matrix.M33, matrix.M34);
    }
}
