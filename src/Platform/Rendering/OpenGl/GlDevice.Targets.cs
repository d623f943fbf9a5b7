using System.Diagnostics;
using Silk.NET.OpenGL;

namespace Platform;

internal sealed unsafe partial class GlDevice
{
    /// <summary>Maximum number of recent batches whose textures a software renderer keeps.</summary>
    private const int MaxRetainedBatches = 16;

    private GlRenderTarget? _dummyTarget;
    private GlRenderTarget? _target;
    private bool _usesMultisampling;
    private bool _usesDepthBuffer;

    internal override void SetTarget(RenderTexture target, bool useMultisampling = true, bool useDepthBuffer = true)
    {
        _target = GetTarget(target);
        (_usesMultisampling, _usesDepthBuffer) = (useMultisampling, useDepthBuffer);
        BindTarget();
    }

    internal override void ReadPixels(RenderTexture source, int x, int y, int width, int height, Span<Color32> pixels)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(pixels.Length, width * height);
        GetTarget(source).BindForReading();
        fixed (Color32* to = pixels)
            _gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, to);
        BindTarget();
    }

    internal override void ReadPixels(Texture2D source, Span<Color32> pixels)
    {
        if (source.GpuCopy is GlTexture existing && existing.IsValidFor(_deletions))
            existing.ReadPixels(pixels);
    }

    internal override void ReadVertices(Mesh source, int offset, Span<byte> bytes) => GetMesh(source).ReadVertices(offset, bytes);

    internal override void ReadTriangles(Mesh source, Span<int> triangles) => GetMesh(source).ReadTriangles(triangles);

    internal override void CopyToWindow(RenderTexture frame, int windowWidth, int windowHeight)
    {
        GetTarget(frame).CopyToWindow(windowWidth, windowHeight);
        LogGlError();
    }

    internal override void DeleteUnusedCopies()
    {
        if (_deletions.DeleteAll(_gl) && IsSoftwareRenderer)
            ReleaseDeletedTextures();
        _target = null;
    }

    /// <summary>A software renderer keeps the textures of its last batches alive, even deleted ones. Empty batches push them out.</summary>
    private void ReleaseDeletedTextures()
    {
        _target = _dummyTarget ??= new GlRenderTarget(_gl, _deletions, 1, 1, 1);
        _target.Bind(useMultisampling: false, useDepthBuffer: false);
        for (var i = 0; i < MaxRetainedBatches; i++)
        {
            Clear(Color.Clear);
            _gl.Flush();
        }
    }

    /// <summary>Reading the error can be slow, so only debug builds do it.</summary>
    [Conditional("DEBUG")]
    private void LogGlError()
    {
        var error = _gl.GetError();
        if (error != GLEnum.NoError)
            GameConsole.Warn($"OpenGL reports {error}.");
    }

    private GlRenderTarget GetTarget(RenderTexture texture)
    {
        if (texture.GpuCopy is GlRenderTarget existing && existing.IsValidFor(_deletions))
            return existing;

        var samples = Math.Clamp(texture.Samples, 1, MaxSamples);
        var target = new GlRenderTarget(_gl, _deletions, texture.Width, texture.Height, samples);
        texture.GpuCopy = target;
        BindTarget();
        return target;
    }

    private void BindTarget()
    {
        if (_target == null)
            return;

        _target.Bind(_usesMultisampling, _usesDepthBuffer);
        _gl.Viewport(0, 0, (uint)_target.Width, (uint)_target.Height);
    }
}
