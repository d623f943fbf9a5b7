namespace Platform;

/// <summary>
/// Fetches an address: http, https, "file://" or a plain file path. The work runs beside the game; the state is read on the
/// main thread, and frame tasks can wait for it.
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

    /// <summary>The address that answered: after redirects it is not the one asked for.</summary>
    public string Address { get; private set; }

    /// <summary>Whole seconds after which the request fails; 0 waits for ever.</summary>
    public int TimeOut { get; set; }

    public bool IsDone => _isDone;

    /// <summary>0 to 1. Without a known length it creeps towards 1 with every byte.</summary>
    public float Progress => _isDone ? 1 : _progress;

    /// <summary>Whether there was no answer, or one with a status of 400 or more.</summary>
    public bool IsError => _isDone && Error.Length > 0;

    /// <summary>Empty without an error.</summary>
    public string Error { get; private set; } = "";

    /// <summary>0 without an answer; 200 for a file.</summary>
    public int Status { get; private set; }

    /// <summary>The answer's headers in their order.</summary>
    public IReadOnlyList<KeyValuePair<string, string>> Headers { get; private set; } = [];

    public static HttpRequest Get(string address) => new(address, Kind.Bytes);

    /// <summary>Decodes the picture beside the game too.</summary>
    public static HttpRequest GetTexture(string address) => new(address, Kind.Texture);

    /// <param name="version">Takes this version from the bundle cache, or puts it there; none passes the cache by.</param>
    public static HttpRequest GetBundle(string address, uint? version = null) =>
        new(address, Kind.Bundle, cachePath: version is { } number ? BundleCache.PathOf(address, number) : null);

    public static HttpRequest Post(string address, HttpForm form) => new(address, Kind.Bytes, form);

    /// <param name="value">Line breaks in it become blanks: they would begin another header.</param>
    public void SetHeader(string name, string? value) => _requestHeaders.Add(new(name, value?.ReplaceLineEndings(" ") ?? ""));

    /// <summary>Starts the request; once only.</summary>
    public HttpRequest Send()
    {
        if (TimeOut > 0)
            _cancel.CancelAfter(TimeSpan.FromSeconds(TimeOut));
        Task.Run(Run);
        return this;
    }

    /// <summary>Ends a running request. What was taken out of it stays.</summary>
    public void Dispose() => _cancel.Cancel();
}
