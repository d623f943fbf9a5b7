/*
 * Owns the framebuffers behind a render texture and keeps track of which one has the newest image.
 * Bind directs drawing either to the texture itself or to a multisampled buffer, which shaders
 * can't read through the texture. In the second case it clears _isResolved, and Resolve later
 * copies the samples into the texture, so Resolve must run before Texture is sampled. Depth
 * buffers are created by the first Bind that asks for them. Binding and copying change GL's
 * framebuffer bindings, and copying also leaves the scissor test off, so callers must set both
 * again.
 */
using Silk.NET.OpenGL;

namespace Platform;

/// <summary>
/// The GPU side of a <see cref="RenderTexture"/>: a texture, its depth buffer and, for
/// multisampling, a second buffer, which is resolved into the texture before shaders read it.
/// </summary>
internal sealed class GlRenderTarget : GlObject
{
    private readonly GL _gl;
    private readonly int _samples;
    private readonly long _byteCount;
    private readonly uint _framebuffer;
    /// <summary>
    /// This and the color buffer below stay 0 without multisampling.
    /// </summary>
    private readonly uint _multisampledFramebuffer;
    private readonly uint _multisampledColorBuffer;
    private uint _depthBuffer;
    private uint _multisampledDepthBuffer;
    /// <summary>
    /// False from a multisampled Bind until the next Resolve. With a single sample it stays true,
    /// so Resolve does nothing.
    /// </summary>
    private bool _isResolved = true;

    public GlRenderTarget(GL gl, GlDeletionQueue deletions, int width, int height, int samples) : base(deletions)
    {
        _gl = gl;
        (Width, Height, _samples) = (width, height, samples);

        // Reports the GPU memory for color and depth to the garbage collector.
        _byteCount = width * height * 8L * samples;
        // Counts 4 bytes for color and 4 for depth and stencil per sample: 1920 x 1080 with 4
        // samples gives 66,355,200 bytes. The size must be positive, as the garbage collector
        // rejects 0.
        GC.AddMemoryPressure(_byteCount);
        Texture = new GlTexture(gl, deletions);
        Texture.Allocate(width, height);

        _framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0,
            TextureTarget.Texture2D, Texture.Handle, 0);
        if (samples > 1)
        {
            _multisampledFramebuffer = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, _multisampledFramebuffer);
            // Has the same format and size as the texture, which GL requires for resolving
            // samples.
            _multisampledColorBuffer = AttachRenderbuffer(InternalFormat.Rgba8, FramebufferAttachment.ColorAttachment0, samples);
        }
    }

    public GlTexture Texture { get; }

    public int Width { get; }

    public int Height { get; }

    public void Bind(bool useMultisampling, bool useDepthBuffer)
    {
        if (useMultisampling && _samples > 1)
        {
            _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _multisampledFramebuffer);
            _isResolved = false;
            // The new buffer is attached to the framebuffer that is bound at this moment, so
            // binding must come first. Each framebuffer needs its own depth buffer, since the
            // sample counts of its attachments must match.
            if (useDepthBuffer && _multisampledDepthBuffer == 0)
                _multisampledDepthBuffer = AttachDepthBuffer(_samples);
        }
        else
        {
            // Earlier multisampled drawing must reach the texture first, or a later resolve would
            // overwrite what is drawn now. It also has to precede the binding below, which it
            // would otherwise replace.
            Resolve();
            _gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
            if (useDepthBuffer && _depthBuffer == 0)
                _depthBuffer = AttachDepthBuffer(samples: 1);
        }
    }

    /// <summary>
    /// Resolves the multisampled buffer into the texture, if necessary. Returns whether that has bound other framebuffers.
    /// </summary>
    public bool Resolve()
    {
        if (_isResolved)
            return false;

        _isResolved = true;
        CopyFramebuffer(_multisampledFramebuffer, _framebuffer, Width, Height, Width, Height);
        return true;
    }

    public void BindForReading()
    {
        // Pixels can't be read directly from a multisampled framebuffer, so the resolved one is
        // bound.
        Resolve();
        _gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _framebuffer);
    }

    /// <summary>Copies the image to the window's back buffer.</summary>
    public void CopyToWindow(int windowWidth, int windowHeight)
    {
        // Goes through the texture even with multisampling, because GL can't resolve samples and
        // scale in one copy.
        Resolve();
        CopyFramebuffer(_framebuffer, 0, Width, Height, windowWidth, windowHeight);
    }

    protected override void QueueDeletion(GlDeletionQueue deletions)
    {
        // Buffers that were never created have handle 0, which GL's delete functions ignore.
        deletions.AddFramebuffer(_framebuffer);
        deletions.AddFramebuffer(_multisampledFramebuffer);
        deletions.AddRenderbuffer(_multisampledColorBuffer);
        deletions.AddRenderbuffer(_depthBuffer);
        deletions.AddRenderbuffer(_multisampledDepthBuffer);
        // On the finalizer thread the texture may have been finalized already. Its second Dispose
        // then does nothing.
        Texture.Dispose();
        // Must be the same amount that the constructor added.
        GC.RemoveMemoryPressure(_byteCount);
    }

    private uint AttachDepthBuffer(int samples) =>
        AttachRenderbuffer(InternalFormat.Depth24Stencil8, FramebufferAttachment.DepthStencilAttachment, samples);

    private uint AttachRenderbuffer(InternalFormat format, FramebufferAttachment attachment, int samples)
    {
        var buffer = _gl.GenRenderbuffer();
        _gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        if (samples > 1)
            _gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, format, (uint)Width, (uint)Height);
        else
            _gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, format, (uint)Width, (uint)Height);
        // Attaches to whichever framebuffer is bound, so callers bind theirs before calling.
        _gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, attachment, RenderbufferTarget.Renderbuffer, buffer);
        return buffer;
    }

    private void CopyFramebuffer(uint from, uint to, int fromWidth, int fromHeight, int toWidth, int toHeight)
    {
        // The scissor test would also clip the copy.
        _gl.Disable(EnableCap.ScissorTest);
        _gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        _gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        // Equal sizes are copied exactly, as in a resolve. Copying 960 x 540 to a window of 1920 x
        // 1080 interpolates.
        var filter = fromWidth == toWidth && fromHeight == toHeight ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear;
        _gl.BlitFramebuffer(0, 0, fromWidth, fromHeight, 0, 0, toWidth, toHeight, ClearBufferMask.ColorBufferBit, filter);
    }
}
