using System.Net;

namespace ContentServer;

/// <summary>Serves files to the game and prints a line for each request.</summary>
internal sealed class FileServer(PublishedFiles files)
{
    /// <summary>Files whose path contains this string are sent damaged. If it is null, no files are damaged.</summary>
    public string? DamagedPathPart { get; init; }

    /// <summary>Maximum speed of each download; 0 means no limit.</summary>
    public int KilobytesPerSecond { get; init; }

    /// <summary>Handles requests until the program ends.</summary>
    public void Run(string address)
    {
        using var listener = new HttpListener();
        listener.Prefixes.Add(address);
        listener.Start();
        Console.WriteLine($"Serving the content at {address}. Press Ctrl+C to stop.");
        while (true)
        {
            var request = listener.GetContext();
            _ = Task.Run(() => Respond(request));
        }
    }

    private async Task Respond(HttpListenerContext context)
    {
        var path = Uri.UnescapeDataString(context.Request.Url!.AbsolutePath);
        var content = files.Find(path);
        Console.WriteLine(content == null ? $"missing  {path}" : $"{content.Length,9}  {path}");
        try
        {
            using var response = context.Response;
            response.StatusCode = (int)(content == null ? HttpStatusCode.NotFound : HttpStatusCode.OK);
            await Send(response, content ?? [], DamagedPathPart != null && path.Contains(DamagedPathPart));
        }
        catch (Exception error) when (error is HttpListenerException or IOException)
        {
            Console.WriteLine($"aborted  {path}");
        }
    }

    private async Task Send(HttpListenerResponse response, byte[] content, bool isDamaged)
    {
        if (isDamaged && content.Length > 0)
            content = [.. content[..^1], (byte)~content[^1]];

        response.ContentLength64 = content.Length;
        foreach (var chunk in content.Chunk(KilobytesPerSecond > 0 ? KilobytesPerSecond * 100 : Math.Max(1, content.Length)))
        {
            await response.OutputStream.WriteAsync(chunk);
            if (KilobytesPerSecond > 0)
                await Task.Delay(100);
        }
    }
}
