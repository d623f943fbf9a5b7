using Silk.NET.OpenGL;

namespace Platform;

/// <summary>A texture on the card: a copy of a <see cref="Texture2D"/>, or what a <see cref="GlTarget"/> draws into.</summary>
internal sealed unsafe class GlTexture : GlObject
{
    private readonly GL _gl;
    private int _version;
    private int _width;
    private int _height;
    private TextureFormat _format;
    private TextureFilter? _filter;
    private TextureWrap? _wrap;
    private bool _hasMipmaps;

    public GlTexture(GL gl, GlTrash trash) : base(trash)
    {
        _gl = gl;
        Number = gl.GenTexture();
    }

    public uint Number { get; }

    /// <summary>Makes the texture the active unit's, renewed when it has changed.</summary>
    public void Bind(Texture texture, float maximumAnisotropy)
    {
        _gl.BindTexture(TextureTarget.Texture2D, Number);
        if (texture is Texture2D picture && _version != picture.Version)
        {
            Upload(picture);
            _version = picture.Version;
        }

        if (_filter != texture.Filter || _wrap != texture.Wrap || _hasMipmaps != texture.HasMipmaps)
            SetSampling(texture, maximumAnisotropy);
    }

    /// <summary>Reserves memory for drawing into.</summary>
    public void Reserve(int width, int height)
    {
        _gl.BindTexture(TextureTarget.Texture2D, Number);
        _gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0,
            PixelFormat.Rgba, PixelType.UnsignedByte, null);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, 0);
    }

    protected override void Discard(GlTrash trash) => trash.AddTexture(Number);

    private void Upload(Texture2D picture)
    {
        var (first, end) = picture.TakeChangedRows();
        ReadOnlySpan<Color32> pixels = picture.Pixels;
        if (picture.HasAlpha && picture.Format != TextureFormat.Alpha8 && picture.Filter != TextureFilter.Point)
            pixels = ClearTexels.Tint(pixels, picture.Width);

        if (_width != picture.Width || _height != picture.Height || _format != picture.Format)
        {
            (_width, _height, _format) = (picture.Width, picture.Height, picture.Format);
            (first, end) = (0, _height);
            _gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)_width, (uint)_height, 0,
                PixelFormat.Rgba, PixelType.UnsignedByte, null);
            SetChannels(picture);
        }

        fixed (Color32* data = pixels)
        {
            _gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, first, (uint)_width, (uint)Math.Max(end - first, 0),
                PixelFormat.Rgba, PixelType.UnsignedByte, data + first * _width);
        }

        if (_hasMipmaps)
            _gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    private void SetChannels(Texture2D picture)
    {
        var hasColor = picture.Format != TextureFormat.Alpha8;
        Swizzle(TextureParameterName.TextureSwizzleR, hasColor ? GLEnum.Red : GLEnum.One);
        Swizzle(TextureParameterName.TextureSwizzleG, hasColor ? GLEnum.Green : GLEnum.One);
        Swizzle(TextureParameterName.TextureSwizzleB, hasColor ? GLEnum.Blue : GLEnum.One);
        Swizzle(TextureParameterName.TextureSwizzleA, picture.HasAlpha ? GLEnum.Alpha : GLEnum.One);
    }

    private void Swizzle(TextureParameterName channel, GLEnum source) =>
        _gl.TexParameter(TextureTarget.Texture2D, channel, (int)source);

    private void SetSampling(Texture texture, float maximumAnisotropy)
    {
        if (texture.HasMipmaps && !_hasMipmaps)
            _gl.GenerateMipmap(TextureTarget.Texture2D);

        (_filter, _wrap, _hasMipmaps) = (texture.Filter, texture.Wrap, texture.HasMipmaps);
        var isPoint = texture.Filter == TextureFilter.Point;
        var smaller = (_hasMipmaps, texture.Filter) switch
        {
            (false, TextureFilter.Point) => GLEnum.Nearest,
            (false, _) => GLEnum.Linear,
            (true, TextureFilter.Point) => GLEnum.NearestMipmapNearest,
            (true, _) => GLEnum.LinearMipmapLinear,
        };
        var wrap = (int)(texture.Wrap == TextureWrap.Repeat ? GLEnum.Repeat : GLEnum.ClampToEdge);

        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)smaller);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)(isPoint ? GLEnum.Nearest : GLEnum.Linear));
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
        if (_hasMipmaps && !isPoint && maximumAnisotropy > 1)
            _gl.TexParameter(TextureTarget.Texture2D, (TextureParameterName)GLEnum.TextureMaxAnisotropy, maximumAnisotropy);
    }
}
