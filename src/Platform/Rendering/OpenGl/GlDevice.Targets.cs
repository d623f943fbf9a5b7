using System.Diagnostics;
using Silk.NET.OpenGL;

namespace Platform;

internal sealed unsafe partial class GlDevice
{
    /// <summary>So many parts of pictures may wait for their painting.</summary>
    private const int PaintingPlaces = 16;

    private GlTarget? _smallest;
    private GlTarget? _target;
    private bool _isSmoothed;
    private bool _isFlat;

    internal override void SetTarget(RenderTexture target, bool smoothed = true, bool isFlat = false)
    {
        _target = GetTarget(target);
        (_isSmoothed, _isFlat) = (smoothed, isFlat);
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
        if (source.OnCard is GlTexture known && known.IsOf(_trash))
            known.Read(pixels);
    }

    internal override void ReadVertices(Mesh source, int place, Span<byte> bytes) => GetMesh(source).ReadVertices(place, bytes);

    internal override void ReadTriangles(Mesh source, Span<int> triangles) => GetMesh(source).ReadTriangles(triangles);

    internal override void Show(RenderTexture picture, int width, int height)
    {
        GetTarget(picture).Show(width, height);
        if (_trash.Empty(_gl) && IsSoftware)
            ForgetPaintedParts();
        _target = null;
        RestCompiler();
        CheckErrors();
    }

    /// <summary>
    /// The processor that stands in for a card paints parts of pictures in several places. Each place holds the textures of its last
    /// part, deleted ones too, until it gets another: here an empty one.
    /// </summary>
    private void ForgetPaintedParts()
    {
        _target = _smallest ??= new GlTarget(_gl, _trash, 1, 1, 1);
        _target.Bind(smoothed: false, isFlat: true);
        for (var i = 0; i < PaintingPlaces; i++)
        {
            Clear(Color.Clear);
            _gl.Flush();
        }
    }

    /// <summary>Asking makes the program wait for the card, so only developers do.</summary>
    [Conditional("DEBUG")]
    private void CheckErrors()
    {
        var error = _gl.GetError();
        if (error != GLEnum.NoError)
            GameConsole.Warn($"OpenGL reports {error}.");
    }

    private GlTarget GetTarget(RenderTexture texture)
    {
        if (texture.OnCard is GlTarget known && known.IsOf(_trash))
            return known;

        var samples = Math.Clamp(texture.Samples, 1, MaximumSamples);
        var target = new GlTarget(_gl, _trash, texture.Width, texture.Height, samples);
        texture.OnCard = target;
        BindTarget();
        return target;
    }

    private void BindTarget()
    {
        if (_target == null)
            return;

        _target.Bind(_isSmoothed, _isFlat);
        _gl.Viewport(0, 0, (uint)_target.Width, (uint)_target.Height);
    }
}
