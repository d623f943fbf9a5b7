using Silk.NET.OpenGL;

namespace Platform;

internal sealed partial class GlDevice
{
    private BlendMode? _blend;
    private CullMode? _cull;
    private (DepthTest Test, bool Writes)? _depth;

    private void SetClip(Rect? clip)
    {
        if (clip is not { } rect)
        {
            _gl.Disable(EnableCap.ScissorTest);
            return;
        }

        var left = (int)MathF.Round(rect.x);
        var bottom = (int)MathF.Round(rect.y);
        var width = Math.Max((int)MathF.Round(rect.XMax) - left, 0);
        var height = Math.Max((int)MathF.Round(rect.YMax) - bottom, 0);
        _gl.Enable(EnableCap.ScissorTest);
        _gl.Scissor(left, bottom, (uint)width, (uint)height);
    }

    private void SetBlend(BlendMode mode)
    {
        if (_blend == mode)
            return;

        _blend = mode;
        if (mode == BlendMode.None)
        {
            _gl.Disable(EnableCap.Blend);
            return;
        }

        // Alpha accumulates how much of a pixel is covered so that the render texture itself can be blended.
        var (source, target) = mode switch
        {
            BlendMode.Alpha => (BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha),
            BlendMode.Premultiplied => (BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha),
            BlendMode.Add => (BlendingFactor.SrcAlpha, BlendingFactor.One),
            _ => (BlendingFactor.DstColor, BlendingFactor.Zero),
        };
        _gl.Enable(EnableCap.Blend);
        _gl.BlendFuncSeparate(source, target, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    /// <param name="isMirrored">Whether front and back faces are swapped.</param>
    private void SetCull(CullMode mode, bool isMirrored)
    {
        if (isMirrored && mode != CullMode.None)
            mode = mode == CullMode.Back ? CullMode.Front : CullMode.Back;
        if (_cull == mode)
            return;

        _cull = mode;
        if (mode == CullMode.None)
        {
            _gl.Disable(EnableCap.CullFace);
            return;
        }

        _gl.Enable(EnableCap.CullFace);
        _gl.CullFace(mode == CullMode.Back ? TriangleFace.Back : TriangleFace.Front);
    }

    private void SetDepth(DepthTest test, bool writes)
    {
        if (_depth == (test, writes))
            return;

        _depth = (test, writes);
        if (test == DepthTest.Always && !writes)
        {
            _gl.Disable(EnableCap.DepthTest);
            return;
        }

        _gl.Enable(EnableCap.DepthTest);
        _gl.DepthMask(writes);
        _gl.DepthFunc(test switch
        {
            DepthTest.Always => DepthFunction.Always,
            DepthTest.Less => DepthFunction.Less,
            DepthTest.LessOrEqual => DepthFunction.Lequal,
            DepthTest.Greater => DepthFunction.Greater,
            _ => DepthFunction.Equal,
        });
    }
}
