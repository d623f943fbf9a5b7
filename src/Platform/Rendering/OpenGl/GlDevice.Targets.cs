using System.Diagnostics;
using Silk.NET.OpenGL;

namespace Platform;

internal sealed unsafe partial class GlDevice
{
    /// <summary>Maximum number of recent batches whose textures a software renderer keeps.</summary>
    private const int MaxBatches = 16;

    private GlTarget? _dummyTarget;
    private GlTarget? _target;
    private bool _isMultisampled;
    private bool _usesDepth;

    internal override void SetTarget(RenderTexture target, bool isMultisampled = true, bool usesDepth = true)
    {
        _target = GetTarget(target);
        (_isMultisampled, _usesDepth) = (isMultisampled, usesDepth);
        BindTarget();
    }

    internal override void Read(RenderTexture source, int x, int y, int width, int height, Span<Color32> pixels)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(pixels.Length, width * height);
        GetTarget(source).BindForReading();
        fixed (Color32* to = pixels)
            _gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, to);
        BindTarget();
    }

    internal override void Read(Texture2D source, Span<Color32> pixels)
    {
        if (source.GpuCopy is GlTexture existing && existing.BelongsTo(_deletions))
            existing.Read(pixels);
    }

    internal override void ReadVertices(Mesh source, int offset, Span<byte> bytes) => GetMesh(source).ReadVertices(offset, bytes);

    internal override void ReadTriangles(Mesh source, Span<int> triangles) => GetMesh(source).ReadTriangles(triangles);

    internal override void CopyToWindow(RenderTexture frame, int width, int height)
    {
        GetTarget(frame).CopyToWindow(width, height);
        if (_deletions.DeleteAll(_gl) && IsSoftware)
            ReleaseDeletedTextures();
        _target = null;
        ReleaseIdleCompiler();
        LogError();
    }

    /// <summary>A software renderer keeps the textures of its last batches alive, even deleted ones. Empty batches push them out.</summary>
    private void ReleaseDeletedTextures()
    {
        _target = _dummyTarget ??= new GlTarget(_gl, _deletions, 1, 1, 1);
        _target.Bind(isMultisampled: false, usesDepth: false);
        for (var i = 0; i < MaxBatches; i++)
        {
            Clear(Color.Clear);
            _gl.Flush();
        }
    }

    /// <summary>Reading the error waits for the GPU, so only debug builds do it.</summary>
    [Conditional("DEBUG")]
    private void LogError()
    {
        var error = _gl.GetError();
        if (error != GLEnum.NoError)
            GameConsole.Warn($"OpenGL reports {error}.");
    }

    private GlTarget GetTarget(RenderTexture texture)
    {
        if (texture.GpuCopy is GlTarget existing && existing.BelongsTo(_deletions))
            return existing;

        var samples = Math.Clamp(texture.Samples, 1, MaxSamples);
        var target = new GlTarget(_gl, _deletions, texture.Width, texture.Height, samples);
        texture.GpuCopy = target;
        BindTarget();
        return target;
    }

    private void BindTarget()
    {
        if (_target == null)
            return;

        _target.Bind(_isMultisampled, _usesDepth);
        _gl.Viewport(0, 0, (uint)_target.Width, (uint)_target.Height);
    }
}
