using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Platform;

/// <summary>Renders with OpenGL 3.3 core.</summary>
internal sealed unsafe partial class GlDevice : GraphicsDevice
{
    /// <summary>Higher values cost a lot and are hardly visible.</summary>
    private const float MaxAnisotropy = 8;

    private readonly GL _gl;
    private readonly GlDeletionQueue _deletions = new();
    private readonly uint _viewUniformBuffer;
    private readonly float _anisotropy = 1;
    private bool _isDisposed;

    public GlDevice(IGlSurface surface)
    {
        _gl = GL.GetApi(surface.GetFunction);
        Name = _gl.GetStringS(StringName.Renderer) ?? "";

        MaxSamples = Math.Min(_gl.GetInteger(GLEnum.MaxSamples), 4);

        // Software renderers are too slow for anisotropic filtering.
        IsSoftwareRenderer = Name.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase) || Name == "softpipe";
        if (!IsSoftwareRenderer && _gl.IsExtensionPresent("GL_EXT_texture_filter_anisotropic"))
            _anisotropy = Math.Min(_gl.GetFloat(GLEnum.MaxTextureMaxAnisotropy), MaxAnisotropy);

        _viewUniformBuffer = _gl.GenBuffer();
        _gl.BindBuffer(BufferTargetARB.UniformBuffer, _viewUniformBuffer);
        _gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(ViewUniforms), null, BufferUsageARB.DynamicDraw);
        _gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, _viewUniformBuffer);
        _instanceBuffer = _gl.GenBuffer();

        // Defaults for meshes without colors or normals: white, facing up.
        _gl.VertexAttrib4(VertexAttributes.Color.Slot, 1f, 1f, 1f, 1f);
        _gl.VertexAttrib3(VertexAttributes.Normal.Slot, 0f, 1f, 0f);
        _gl.FrontFace(FrontFaceDirection.CW);
        _gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        _gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
    }

    public override string Name { get; }

    internal override bool IsSoftwareRenderer { get; }

    internal override int MaxSamples { get; }

    public override void Dispose()
    {
        if (_isDisposed)
            return;

        // Everything else is freed with the context.
        _isDisposed = true;
        _deletions.DeleteAll(_gl);
        _gl.Dispose();
    }

    internal override void Clear(Color? color)
    {
        _gl.Disable(EnableCap.ScissorTest);
        SetDepthState(DepthTest.Always, writeDepth: true);
        var mask = ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit;
        if (color is { } value)
        {
            _gl.ClearColor(value.r, value.g, value.b, value.a);
            mask |= ClearBufferMask.ColorBufferBit;
        }

        _gl.Clear(mask);
    }

    internal override void SetViewUniforms(in ViewUniforms values)
    {
        _gl.BindBuffer(BufferTargetARB.UniformBuffer, _viewUniformBuffer);
        _gl.BufferSubData(BufferTargetARB.UniformBuffer, 0, (nuint)sizeof(ViewUniforms), Unsafe.AsPointer(ref Unsafe.AsRef(in values)));
    }

    internal override bool TryCompile(Shader shader)
    {
        var isUsable = shader.Passes.Length > 0;
        foreach (var pass in shader.Passes)
        {
            isUsable &= GetProgram(pass, ShaderVariant.Plain) != null;
            if (isUsable && InstanceLayout.Create(pass).PropertySlotCount > 0)
                isUsable = GetProgram(pass, ShaderVariant.Instanced) != null;
        }

        return isUsable;
    }
}
