using Silk.NET.OpenGL;

namespace Platform;

internal sealed partial class GlDevice
{
    private BlendMode? _blendMode;
    private CullMode? _cullMode;
    private (DepthTest Test, bool Writes)? _depthState;

    private void SetClipRect(Rect? clip)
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

    private void SetBlendMode(BlendMode mode)
    {
        if (_blendMode == mode)
            return;

        _blendMode = mode;
        if (mode == BlendMode.None)
        {
            _gl.Disable(EnableCap.Blend);
            return;
        }

        // The target's alpha accumulates how much of a pixel is covered, so that a render texture can itself be blended.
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
    private void SetCullMode(CullMode mode, bool isMirrored)
    {
        if (isMirrored && mode != CullMode.None)
            mode = mode == CullMode.Back ? CullMode.Front : CullMode.Back;
        if (_cullMode == mode)
            return;

        _cullMode = mode;
        if (mode == CullMode.None)
        {
            _gl.Disable(EnableCap.CullFace);
            return;
        }

        _gl.Enable(EnableCap.CullFace);
        _gl.CullFace(mode == CullMode.Back ? TriangleFace.Back : TriangleFace.Front);
    }

    private void SetDepthState(DepthTest test, bool writeDepth)
    {
        if (_depthState == (test, writeDepth))
            return;

        _depthState = (test, writeDepth);
        if (test == DepthTest.Always && !writeDepth)
        {
            _gl.Disable(EnableCap.DepthTest);
            return;
        }

        _gl.Enable(EnableCap.DepthTest);
        _gl.DepthMask(writeDepth);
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
