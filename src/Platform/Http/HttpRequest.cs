using System.Net;
using System.Text;

namespace Platform;

/// <summary>
/// Downloads a URL (http or https) or reads a file ("file://" or a path) in the background. The main thread polls the state,
/// or a coroutine waits for it.
/// </summary>
public sealed class HttpRequest : IWaitable, IDisposable
{
    private const string FileScheme = "file://";

    /// <summary>Received bytes at which <see cref="Progress"/> reaches 0.5 if the length is unknown.</summary>
    private const float BytesAtHalfProgress = 1 << 20;

    private readonly CancellationTokenSource _cancellation = new();
    private readonly List<KeyValuePair<string, string>> _requestHeaders = [];
    private readonly ResponseKind _responseKind;
    private readonly HttpForm? _form;
    private readonly string? _cachePath;
    private volatile bool _isDone;
    private volatile float _progress;
    private byte[]? _bytes;
    private string _charset = "";
    private string? _bundleFilePath;
    private Texture2D? _texture;
    private Bundle? _bundle;

    private HttpRequest(string url, ResponseKind responseKind, HttpForm? form = null, string? cachePath = null)
    {
        Url = url;
        _responseKind = responseKind;
        _form = form;
        _cachePath = cachePath;
    }

    /// <summary>The requested URL; after a redirect, the URL that responded.</summary>
    public string Url { get; private set; }

    /// <summary>In seconds; 0 waits forever.</summary>
    public int Timeout { get; set; }

    public bool IsDone => _isDone;

    /// <summary>0 to 1. If the length is unknown, the value approaches 1 with every byte received.</summary>
    public float Progress => _isDone ? 1 : _progress;

    /// <summary>Whether there was no response or its status is 400 or higher.</summary>
    public bool HasFailed => _isDone && Error.Length > 0;

    /// <summary>Empty if there was no error.</summary>
    public string Error { get; private set; } = "";

    /// <summary>HTTP status code; 0 without a response, 200 for a file.</summary>
    public int StatusCode { get; private set; }

    /// <summary>Response headers, in order.</summary>
    public IReadOnlyList<KeyValuePair<string, string>> ResponseHeaders { get; private set; } = [];

    /// <summary>The response body. Empty if the response has none, and null without a response.</summary>
    public byte[]? Bytes => !_isDone ? null : _bytes ??= _bundleFilePath == null ? null : File.ReadAllBytes(_bundleFilePath);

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
                _bundle = _bundleFilePath != null ? Bundle.Open(_bundleFilePath) : _bytes != null ? Bundle.Open(_bytes, Url) : null;
            return _bundle;
        }
    }

    public static HttpRequest Get(string url) => new(url, ResponseKind.Bytes);

    /// <summary>Creates a request that also decodes the image in the background.</summary>
    public static HttpRequest GetTexture(string url) => new(url, ResponseKind.Texture);

    /// <param name="version">Uses the bundle cache for this version; null bypasses the cache.</param>
    public static HttpRequest GetBundle(string url, uint? version = null) =>
        new(url, ResponseKind.Bundle, cachePath: version is { } number ? BundleCache.GetPath(url, number) : null);

    public static HttpRequest Post(string url, HttpForm form) => new(url, ResponseKind.Bytes, form);

    /// <param name="value">Line breaks become spaces, since they would start another header.</param>
    public void SetHeader(string name, string? value) => _requestHeaders.Add(new(name, value?.ReplaceLineEndings(" ") ?? ""));

    /// <summary>Starts the request. Call it only once.</summary>
    public HttpRequest Send()
    {
        if (Timeout > 0)
            _cancellation.CancelAfter(TimeSpan.FromSeconds(Timeout));
        Task.Run(Run);
        return this;
    }

    /// <summary>Cancels a running request. Results that were already read stay valid.</summary>
    public void Dispose() => _cancellation.Cancel();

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

    private async Task Run()
    {
        try
        {
            if (GetFilePath(Url) is { } path)
                ReadFile(path);
            else if (File.Exists(_cachePath))
                ReadFile(_cachePath);
            else
                await FetchResponse(_cancellation.Token).ConfigureAwait(false);

            if (_responseKind == ResponseKind.Texture && _bytes != null)
                _texture = ImageFormat.Read(_bytes);
        }
        catch (OperationCanceledException)
        {
            Error = "Request timeout";
        }
        catch (Exception error)
        {
            Error = (error.InnerException ?? error).Message;
        }
        finally
        {
            _isDone = true;
        }
    }

    private void ReadFile(string path)
    {
        if (_responseKind == ResponseKind.Bundle && File.Exists(path))
            _bundleFilePath = path;
        else
            _bytes = File.ReadAllBytes(path);
        StatusCode = (int)HttpStatusCode.OK;
    }

    private async Task FetchResponse(CancellationToken cancellationToken)
    {
        using var response = await SendWithRetry(cancellationToken).ConfigureAwait(false);
        StatusCode = (int)response.StatusCode;
        Url = response.RequestMessage?.RequestUri?.AbsoluteUri ?? Url;
        ResponseHeaders = [.. response.Headers.Concat(response.Content.Headers)
            .Select(static header => KeyValuePair.Create(header.Key, string.Join(", ", header.Value)))];
        _charset = response.Content.Headers.ContentType?.CharSet ?? "";
        _bytes = await ReadBody(response.Content, cancellationToken).ConfigureAwait(false);
        if (StatusCode >= 400)
            Error = $"HTTP/{response.Version} {StatusCode} {response.ReasonPhrase}";
        else if (_cachePath != null)
            BundleCache.Save(_cachePath, _bytes);
    }

    private async Task<HttpResponseMessage> SendWithRetry(CancellationToken cancellationToken)
    {
        try
        {
            if (_form == null)
                return await Send(HttpConnections.PooledClient, cancellationToken).ConfigureAwait(false);
        }
        catch (HttpRequestException error) when (error.InnerException is IOException)
        {
            // The server was closing the reused connection, so a new one is opened below. Forms always use a new one: the server may have
            // read a failed form already, and a retry would submit it twice.
        }

        return await Send(HttpConnections.UnpooledClient, cancellationToken).ConfigureAwait(false);
    }

    private async Task<HttpResponseMessage> Send(HttpClient client, CancellationToken cancellationToken)
    {
        using var message = new HttpRequestMessage(_form == null ? HttpMethod.Get : HttpMethod.Post, Url);
        if (_form != null)
            message.Content = new FormUrlEncodedContent(_form.Fields);
        foreach (var (name, value) in _requestHeaders)
        {
            // Some headers, such as Content-Type, need a body, even if it is empty.
            if (!message.Headers.TryAddWithoutValidation(name, value))
                (message.Content ??= new ByteArrayContent([])).Headers.TryAddWithoutValidation(name, value);
        }

        return await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, cancellationToken).ConfigureAwait(false);
    }

    private async Task<byte[]> ReadBody(HttpContent content, CancellationToken cancellationToken)
    {
        var length = content.Headers.ContentLength;
        using var body = new MemoryStream((int)Math.Min(length ?? 0, 1 << 24));
        using var stream = await content.ReadAsStreamAsync(cancellationToken).ConfigureAwait(false);
        var buffer = new byte[1 << 16];
        while (await stream.ReadAsync(buffer, cancellationToken).ConfigureAwait(false) is > 0 and var count)
        {
            body.Write(buffer, 0, count);
            _progress = length > 0 ? body.Length / (float)length : body.Length / (body.Length + BytesAtHalfProgress);
        }

        return body.ToArray();
    }

    /// <summary>The path of a "file://" URL or plain path; null for other URLs.</summary>
    private static string? GetFilePath(string url)
    {
        var path = url.StartsWith(FileScheme, StringComparison.OrdinalIgnoreCase) ? url[FileScheme.Length..] : url;
        if (path.Contains("://", StringComparison.Ordinal))
            return null;

        // If there is no file with exactly this name, the caller may have escaped the path.
        return File.Exists(path) ? path : Uri.UnescapeDataString(path);
    }

    private enum ResponseKind
    {
        Bytes,
        Texture,
        Bundle,
    }
}
