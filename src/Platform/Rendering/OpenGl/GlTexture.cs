/*
 * Keeps a GL texture in step with a texture in CPU memory, or provides the storage that a render
 * target draws into. Bind compares the version and sampling settings with those applied last and
 * sends just the differences. Upload allocates new storage if the size or format has changed and
 * otherwise replaces the changed rows in place. The private methods work on the texture bound to
 * the active unit, so Bind must bind it before calling them, and it stays bound afterwards.
 */
using Silk.NET.OpenGL;

namespace Platform;

/// <summary>A texture on the GPU: a copy of a <see cref="Texture"/>, or the color buffer of a <see cref="GlRenderTarget"/>.</summary>
internal sealed unsafe class GlTexture : GlObject
{
    private readonly GL _gl;
    /// <summary>
    /// Starts at 0, so a texture whose version is still 0 isn't uploaded.
    /// </summary>
    private int _uploadedVersion;
    private int _width;
    private int _height;

    /// <summary>Null for an <see cref="AlphaTexture"/>.</summary>
    private TextureFormat? _format;

    /// <summary>
    /// Null until SetSampling has run, which makes the first Bind apply the settings.
    /// </summary>
    private TextureFilter? _filter;
    private TextureWrap? _wrap;
    private bool _hasMipmaps;
    /// <summary>
    /// The size last reported to the garbage collector. It stays 0 for storage from Allocate, which
    /// the render target reports itself.
    /// </summary>
    private long _byteCount;

    public GlTexture(GL gl, GlDeletionQueue deletions) : base(deletions)
    {
        _gl = gl;
        Handle = gl.GenTexture();
    }

    public uint Handle { get; }

    /// <summary>Binds the texture to the active unit and uploads its changes.</summary>
    public void Bind(Texture texture, float maxAnisotropy)
    {
        _gl.BindTexture(TextureTarget.Texture2D, Handle);
        if (_uploadedVersion != texture.Version)
        {
            _uploadedVersion = texture.Version;
            Upload(texture);
        }

        // Comes after the upload, because SetSampling may generate mipmaps from the uploaded
        // pixels.
        if (_filter != texture.Filter || _wrap != texture.Wrap || _hasMipmaps != texture.HasMipmaps)
            SetSampling(texture, maxAnisotropy);
    }

    /// <summary>Allocates memory for a texture that is drawn into.</summary>
    public void Allocate(int width, int height)
    {
        _gl.BindTexture(TextureTarget.Texture2D, Handle);
        _gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0,
            PixelFormat.Rgba, PixelType.UnsignedByte, null);
        // There is one level. Without this limit, GL's default filter would expect mipmaps and
        // treat the texture as incomplete.
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, 0);
    }

    /// <summary>
    /// The span must have room for the whole texture, width times height, since GL isn't told its
    /// length.
    /// </summary>
    public void ReadPixels(Span<Color32> pixels)
    {
        _gl.BindTexture(TextureTarget.Texture2D, Handle);
        fixed (Color32* data = pixels)
            _gl.GetTexImage(TextureTarget.Texture2D, 0, PixelFormat.Rgba, PixelType.UnsignedByte, data);
    }

    protected override void QueueDeletion(GlDeletionQueue deletions)
    {
        deletions.AddTexture(Handle);
        ReportMemory(0);
    }

    private void Upload(Texture texture)
    {
        // The range excludes end, so equal values mean that no row has changed.
        var (first, end) = texture.TakeChangedRows();
        var format = texture is Texture2D texture2D ? texture2D.Format : (TextureFormat?)null;
        // An alpha texture has a null format, like the initial state, so its first allocation is
        // triggered by the size alone.
        if (_width != texture.Width || _height != texture.Height || _format != format)
        {
            (_width, _height, _format) = (texture.Width, texture.Height, format);
            (first, end) = (0, _height);
            // Passing null reserves storage with undefined content, which is why the range above
            // was widened to all rows.
            _gl.TexImage2D(TextureTarget.Texture2D, 0, format == null ? InternalFormat.R8 : InternalFormat.Rgba8, (uint)_width, (uint)_height, 0,
                PixelFormat.Rgba, PixelType.UnsignedByte, null);
            // Counts the top level without mipmaps: 256 x 256 is 65,536 bytes for an alpha texture
            // and 262,144 for others.
            ReportMemory(_width * _height * (format == null ? 1L : 4));
            SwizzleChannels(texture);
        }

        if (end > first)
            UploadRows(texture, first, end - first);
        // Mipmaps don't follow changes of the top level by themselves. On the first upload the
        // flag is still false, and SetSampling generates them instead.
        if (_hasMipmaps)
            _gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    private void UploadRows(Texture texture, int first, int count)
    {
        if (texture is AlphaTexture { Texels: var texels })
            UploadRows(texels, PixelFormat.Red, first, count);
        else if (texture is Texture2D texture2D)
        {
            UploadRows(texture2D.PixelsToUpload, PixelFormat.Rgba, first, count);
            // Must follow the upload, which reads the pixels.
            texture2D.ReleaseCpuCopy();
        }
    }

    private void UploadRows<T>(ReadOnlySpan<T> texels, PixelFormat format, int first, int count) where T : unmanaged
    {
        // The texels hold the full image row by row. With a width of 256, three rows from row 10
        // start at index 2560 and span 768 texels. Slice throws if the data is too short.
        fixed (T* data = texels.Slice(first * _width, count * _width))
            _gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, first, (uint)_width, (uint)count, format, PixelType.UnsignedByte, data);
    }

    /// <summary>Reports the GPU memory to the garbage collector, which can't see it otherwise.</summary>
    private void ReportMemory(long size)
    {
        // Withdraws the previous size before adding the new one, so that the total stays balanced.
        // The checks are needed because the garbage collector rejects 0.
        if (_byteCount > 0)
            GC.RemoveMemoryPressure(_byteCount);
        if (size > 0)
            GC.AddMemoryPressure(size);
        _byteCount = size;
    }

    private void SwizzleChannels(Texture texture)
    {
        // Shaders read such textures as white with varying alpha, so the same shader code works
        // for them and for colored textures.
        var isAlphaOnly = texture is AlphaTexture or Texture2D { Format: TextureFormat.Alpha8 };
        Swizzle(TextureParameterName.TextureSwizzleR, isAlphaOnly ? GLEnum.One : GLEnum.Red);
        Swizzle(TextureParameterName.TextureSwizzleG, isAlphaOnly ? GLEnum.One : GLEnum.Green);
        Swizzle(TextureParameterName.TextureSwizzleB, isAlphaOnly ? GLEnum.One : GLEnum.Blue);
        // An alpha texture has its values in the red channel. Textures without alpha read as
        // opaque, whatever their fourth byte holds.
        Swizzle(TextureParameterName.TextureSwizzleA, texture switch
        {
            AlphaTexture => GLEnum.Red,
            Texture2D { HasAlpha: false } => GLEnum.One,
            _ => GLEnum.Alpha,
        });
    }

    private void Swizzle(TextureParameterName channel, GLEnum source) =>
        _gl.TexParameter(TextureTarget.Texture2D, channel, (int)source);

    private void SetSampling(Texture texture, float maxAnisotropy)
    {
        // Must run before the next statement overwrites the old flag. Later uploads renew the
        // mipmaps themselves.
        if (texture.HasMipmaps && !_hasMipmaps)
            _gl.GenerateMipmap(TextureTarget.Texture2D);

        (_filter, _wrap, _hasMipmaps) = (texture.Filter, texture.Wrap, texture.HasMipmaps);
        var isPoint = texture.Filter == TextureFilter.Point;
        // A mipmap filter is chosen just when mipmaps exist, since GL treats a texture with
        // missing levels as incomplete.
        var minFilter = (_hasMipmaps, texture.Filter) switch
        {
            (false, TextureFilter.Point) => GLEnum.Nearest,
            (false, _) => GLEnum.Linear,
            (true, TextureFilter.Point) => GLEnum.NearestMipmapNearest,
            (true, _) => GLEnum.LinearMipmapLinear,
        };
        var wrap = (int)(texture.Wrap == TextureWrap.Repeat ? GLEnum.Repeat : GLEnum.ClampToEdge);

        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)minFilter);
        // Magnification has no mipmap modes, so it depends on the filter alone.
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)(isPoint ? GLEnum.Nearest : GLEnum.Linear));
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
        // Skipped for point filtering, whose hard pixel edges it could blur. A value of 1 means no
        // anisotropic filtering.
        if (_hasMipmaps && !isPoint && maxAnisotropy > 1)
            _gl.TexParameter(TextureTarget.Texture2D, (TextureParameterName)GLEnum.TextureMaxAnisotropy, maxAnisotropy);
    }
}
