using System.Text;

namespace Platform;

public sealed partial class HttpRequest
{
    private byte[]? _bytes;
    private string _charset = "";
    private string? _file;
    private Texture2D? _texture;
    private Bundle? _bundle;

    /// <summary>The body; empty when the answer has none, none while there is no answer.</summary>
    public byte[]? Bytes => !_isDone ? null : _bytes ??= _file == null ? null : File.ReadAllBytes(_file);

    /// <summary>The body in the answer's character set, else as UTF-8.</summary>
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

    /// <summary>The picture of a texture request; none when the body is no PNG or JPEG.</summary>
    public Texture2D? Texture => _isDone ? _texture : null;

    /// <summary>The open bundle, which belongs to the caller; none, with an error line, when the body is none.</summary>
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
            // The runtime alone knows no Chinese, Japanese and Korean sets.
            charset = charset.Trim('"');
            return CodePagesEncodingProvider.Instance.GetEncoding(charset) ?? Encoding.GetEncoding(charset);
        }
        catch (Exception error) when (error is ArgumentException or NotSupportedException)
        {
            return Encoding.UTF8;
        }
    }
}
