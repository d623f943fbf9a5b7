using System.Text;

namespace Platform;

public sealed partial class HttpRequest
{
    private byte[]? _bytes;
    private string _charset = "";
    private string? _file;
    private Texture2D? _texture;
    private Bundle? _bundle;

    /// <summary>The response body; empty if the response has none, null while there is no response.</summary>
    public byte[]? Bytes => !_isDone ? null : _bytes ??= _file == null ? null : File.ReadAllBytes(_file);

    /// <summary>The response body, decoded with the charset of the response or else as UTF-8.</summary>
    public string? Text
    {
        get
        {
            if (Bytes is not { } bytes)
                return null;

            using var reader = new StreamReader(new MemoryStream(bytes), FindEncoding(_charset));
            return reader.ReadToEnd();
        }
    }

    /// <summary>The image of a texture request; null if the body isn't a PNG or JPEG file.</summary>
    public Texture2D? Texture => _isDone ? _texture : null;

    /// <summary>The opened bundle, owned by the caller. Null, with an error in the log, if the body isn't a bundle.</summary>
    public Bundle? Bundle
    {
        get
        {
            if (_bundle == null && _isDone)
                _bundle = _file != null ? Bundle.Open(_file) : _bytes != null ? Bundle.Open(_bytes, Address) : null;
            return _bundle;
        }
    }

    private static Encoding FindEncoding(string charset)
    {
        try
        {
            // By default, .NET doesn't know the Chinese, Japanese and Korean charsets.
            charset = charset.Trim('"');
            return CodePagesEncodingProvider.Instance.GetEncoding(charset) ?? Encoding.GetEncoding(charset);
        }
        catch (Exception error) when (error is ArgumentException or NotSupportedException)
        {
            return Encoding.UTF8;
        }
    }
}
