/*
 * Answers HTTP requests on the loopback interface with zip bundles held in a dictionary. Add
 * creates a bundle and returns the line that describes it, and the loop started by the constructor
 * looks up requests by path until Dispose closes the listener.
 */
using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using Plugins.Utils;

namespace Bench.Resources;

/// <summary>Serves bundles from memory on this machine.</summary>
internal sealed class FileServer : IDisposable
{
    private readonly HttpListener _listener = new();
    private readonly Dictionary<string, byte[]> _files = [];

    public FileServer()
    {
        // HttpListener needs a definite port, so a socket asks the system for a free one and
        // releases it before the listener starts.
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }

        _listener.Prefixes.Add(Address);
        _listener.Start();
        _ = Serve();
    }

    public string Address { get; }

    public void Dispose() => _listener.Close();

    /// <summary>Makes a bundle of about that size and returns its line in the version list.</summary>
    public string Add(string path, int size)
    {
        using var stream = new MemoryStream();
        // The archive writes its directory when it is disposed, so this block must end before the
        // bytes are taken.
        using (var zip = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
        {
            using var entry = zip.CreateEntry("main.bytes", CompressionLevel.NoCompression).Open();
            // Zeros would compress to almost nothing. Storing them uncompressed keeps the bundle
            // near the requested size.
            entry.Write(new byte[size]);
        }

        var content = _files[path] = stream.ToArray();
        return $"{path},{MD5Hash.Get(content)},{content.Length},1,2";
    }

    private async Task Serve()
    {
        try
        {
            while (true)
            {
                var context = await _listener.GetContextAsync();
                // Drops the leading slash, so "/a/b" finds the bundle added as "a/b".
                var content = _files[context.Request.Url!.AbsolutePath[1..]];
                context.Response.ContentLength64 = content.Length;
                // Not awaited, so the loop can accept the next request while this one is still
                // being sent. The response is closed even if the write fails.
                _ = context.Response.OutputStream.WriteAsync(content).AsTask().ContinueWith(_ => context.Response.Close());
            }
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
        {
        }
    }
}
