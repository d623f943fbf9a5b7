using System.Net;

namespace Platform;

public sealed partial class HttpRequest
{
    private const string FileScheme = "file://";

    /// <summary>Received bytes at which <see cref="Progress"/> reaches 0.5 if the length is unknown.</summary>
    private const float HalfProgressBytes = 1 << 20;

    private async Task Run()
    {
        try
        {
            if (FileOf(Address) is { } path)
                ReadFile(path);
            else if (File.Exists(_cachePath))
                ReadFile(_cachePath);
            else
                await Fetch(_cancel.Token).ConfigureAwait(false);

            if (_kind == Kind.Texture && _bytes != null)
                _texture = PictureFormat.Read(_bytes);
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
        if (_kind == Kind.Bundle && File.Exists(path))
            _file = path;
        else
            _bytes = File.ReadAllBytes(path);
        Status = (int)HttpStatusCode.OK;
    }

    private async Task Fetch(CancellationToken cancel)
    {
        using var answer = await Ask(cancel).ConfigureAwait(false);
        Status = (int)answer.StatusCode;
        Address = answer.RequestMessage?.RequestUri?.AbsoluteUri ?? Address;
        Headers = [.. answer.Headers.Concat(answer.Content.Headers)
            .Select(static header => KeyValuePair.Create(header.Key, string.Join(", ", header.Value)))];
        _charset = answer.Content.Headers.ContentType?.CharSet ?? "";
        _bytes = await ReadBody(answer.Content, cancel).ConfigureAwait(false);
        if (Status >= 400)
            Error = $"HTTP/{answer.Version} {Status} {answer.ReasonPhrase}";
        else if (_cachePath != null)
            BundleCache.Save(_cachePath, _bytes);
    }

    private async Task<HttpResponseMessage> Ask(CancellationToken cancel)
    {
        try
        {
            if (_form == null)
                return await Send(HttpConnections.Kept, cancel).ConfigureAwait(false);
        }
        catch (HttpRequestException error) when (error.InnerException is IOException)
        {
            // The server was closing the reused connection, so a new one is opened below. Forms always use a new one: the server may have
            // read a failed form already, and a retry would submit it twice.
        }

        return await Send(HttpConnections.Single, cancel).ConfigureAwait(false);
    }

    private async Task<HttpResponseMessage> Send(HttpClient client, CancellationToken cancel)
    {
        using var message = new HttpRequestMessage(_form == null ? HttpMethod.Get : HttpMethod.Post, Address);
        if (_form != null)
            message.Content = new FormUrlEncodedContent(_form.Fields);
        foreach (var (name, value) in _requestHeaders)
        {
            // Some headers, such as Content-Type, need a body, even if it is empty.
            if (!message.Headers.TryAddWithoutValidation(name, value))
                (message.Content ??= new ByteArrayContent([])).Headers.TryAddWithoutValidation(name, value);
        }

        return await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, cancel).ConfigureAwait(false);
    }

    private async Task<byte[]> ReadBody(HttpContent content, CancellationToken cancel)
    {
        var length = content.Headers.ContentLength;
        using var body = new MemoryStream((int)Math.Min(length ?? 0, 1 << 24));
        using var stream = await content.ReadAsStreamAsync(cancel).ConfigureAwait(false);
        var buffer = new byte[1 << 16];
        while (await stream.ReadAsync(buffer, cancel).ConfigureAwait(false) is > 0 and var count)
        {
            body.Write(buffer, 0, count);
            _progress = length > 0 ? body.Length / (float)length : body.Length / (body.Length + HalfProgressBytes);
        }

        return body.ToArray();
    }

    /// <summary>The path of a "file://" address or plain path; null for other addresses.</summary>
    private static string? FileOf(string address)
    {
        var path = address.StartsWith(FileScheme, StringComparison.OrdinalIgnoreCase) ? address[FileScheme.Length..] : address;
        if (path.Contains("://", StringComparison.Ordinal))
            return null;

        // If there is no file with exactly this name, the caller may have escaped the path.
        return File.Exists(path) ? path : Uri.UnescapeDataString(path);
    }
}
