namespace Platform;

/// <summary>
/// Downloads an address (http or https) or reads a file ("file://" or a path) in the background. The main thread polls the state,
/// or a frame task waits for it.
/// </summary>
public sealed partial class HttpRequest : IWaitable, IDisposable
{
    private readonly CancellationTokenSource _cancel = new();
    private readonly List<KeyValuePair<string, string>> _requestHeaders = [];
    private readonly Kind _kind;
    private readonly HttpForm? _form;
    private readonly string? _cachePath;
    private volatile bool _isDone;
    private volatile float _progress;

    private HttpRequest(string address, Kind kind, HttpForm? form = null, string? cachePath = null)
    {
        Address = address;
        _kind = kind;
        _form = form;
        _cachePath = cachePath;
    }

    private enum Kind
    {
        Bytes,
        Texture,
        Bundle,
    }

    /// <summary>The requested address; after a redirect, the address that responded.</summary>
    public string Address { get; private set; }

    /// <summary>In seconds; 0 waits forever.</summary>
    public int TimeOut { get; set; }

    public bool IsDone => _isDone;

    /// <summary>0 to 1. If the length is unknown, the value approaches 1 with every byte received.</summary>
    public float Progress => _isDone ? 1 : _progress;

    /// <summary>Whether there was no response or its status is 400 or higher.</summary>
    public bool IsError => _isDone && Error.Length > 0;

    /// <summary>Empty if there was no error.</summary>
    public string Error { get; private set; } = "";

    /// <summary>HTTP status code; 0 without a response, 200 for a file.</summary>
    public int Status { get; private set; }

    /// <summary>Response headers, in order.</summary>
    public IReadOnlyList<KeyValuePair<string, string>> Headers { get; private set; } = [];

    public static HttpRequest Get(string address) => new(address, Kind.Bytes);

    /// <summary>Creates a request that also decodes the image in the background.</summary>
    public static HttpRequest GetTexture(string address) => new(address, Kind.Texture);

    /// <param name="version">Uses the bundle cache for this version; null bypasses the cache.</param>
    public static HttpRequest GetBundle(string address, uint? version = null) =>
        new(address, Kind.Bundle, cachePath: version is { } number ? BundleCache.PathOf(address, number) : null);

    public static HttpRequest Post(string address, HttpForm form) => new(address, Kind.Bytes, form);

    /// <param name="value">Line breaks become spaces, since they would start another header.</param>
    public void SetHeader(string name, string? value) => _requestHeaders.Add(new(name, value?.ReplaceLineEndings(" ") ?? ""));

    /// <summary>Starts the request. Call it only once.</summary>
    public HttpRequest Send()
    {
        if (TimeOut > 0)
            _cancel.CancelAfter(TimeSpan.FromSeconds(TimeOut));
        Task.Run(Run);
        return this;
    }

    /// <summary>Cancels a running request. Results that were already read stay valid.</summary>
    public void Dispose() => _cancel.Cancel();
}
