using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Platform;

internal sealed unsafe partial class GlDevice
{
    private uint _instanceBuffer;
    private uint _instanceTexture;
    private nuint _instanceCapacity;

    private void MakeInstanceBuffer()
    {
        _instanceBuffer = _gl.GenBuffer();
        _instanceTexture = _gl.GenTexture();
        _gl.BindBuffer(BufferTargetARB.TextureBuffer, _instanceBuffer);
        _gl.BindTexture(TextureTarget.TextureBuffer, _instanceTexture);
        _gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, _instanceBuffer);
    }

    /// <summary>Writes the figures' matrices and, behind them, each property's values.</summary>
    private void SetInstances(GlProgram program, in DrawCall call)
    {
        _gl.ActiveTexture(TextureUnit.Texture0 + program.InstanceUnit);
        _gl.BindTexture(TextureTarget.TextureBuffer, _instanceTexture);
        _gl.BindBuffer(BufferTargetARB.TextureBuffer, _instanceBuffer);

        var count = call.Instances.Length;
        var size = (nuint)((4 + program.Instanced.Length) * count * sizeof(Vector4));
        _instanceCapacity = Math.Max(size, _instanceCapacity);
        _gl.BufferData(BufferTargetARB.TextureBuffer, _instanceCapacity, null, BufferUsageARB.StreamDraw);

        var texels = 0;
        Write(MemoryMarshal.AsBytes(call.Instances), ref texels);
        foreach (var (property, start) in program.Instanced)
        {
            var floats = property.Kind == ShaderValueKind.Float ? count : count * 4;
            var values = call.Block == null ? default : call.Block.GetArray(property.Id, floats);
            if (start >= 0)
                _gl.Uniform1(start, values.IsEmpty ? -1 : texels);
            if (!values.IsEmpty)
                Write(MemoryMarshal.AsBytes(values), ref texels);
        }
    }

    private void Write(ReadOnlySpan<byte> data, ref int texels)
    {
        fixed (byte* from = data)
            _gl.BufferSubData(BufferTargetARB.TextureBuffer, texels * sizeof(Vector4), (nuint)data.Length, from);
        texels += (data.Length + sizeof(Vector4) - 1) / sizeof(Vector4);
    }
}
