using System.Net;
using System.Text;
using WordFilter;

namespace AppCode.Tests.wordfilter;

/// <summary>A local content server that returns the same body for all word lists.</summary>
internal sealed class ListServer : IDisposable
{
    public const string Secret = "a secret";

    private readonly TestServer _server;

    public ListServer() => _server = new TestServer(Respond);

    public string Address => _server.Address;

    public int Status { get; set; } = 200;

    public byte[] Body { get; set; } = [];

    public string? ETag { get; set; }

    /// <summary>Whether the connection breaks before the end of the body.</summary>
    public bool CutsBody { get; set; }

    /// <summary>The "If-None-Match" of each request for the black words.</summary>
    public List<string?> ReceivedETags { get; } = [];

    public static byte[] Encrypt(string text)
    {
        using var aes = WordListCipher.CreateAes(Secret);
        return aes.EncryptCbc(Encoding.UTF8.GetBytes(text), aes.IV);
    }

    public void Dispose() => _server.Dispose();

    private void Respond(HttpListenerContext context)
    {
        var isFilter = context.Request.Url!.AbsolutePath == "/filter";
        if (isFilter)
        {
            lock (ReceivedETags)
                ReceivedETags.Add(context.Request.Headers["If-None-Match"]);
        }

        var response = context.Response;
        response.StatusCode = isFilter ? Status : 200;
        if (isFilter && ETag != null)
            response.Headers["ETag"] = ETag;

        var body = isFilter ? Body : Encrypt("regex\\d\n(\n");
        if (response.StatusCode != 304)
        {
            response.ContentLength64 = isFilter && CutsBody ? body.Length + 16 : body.Length;
            response.OutputStream.Write(body);
        }

        if (isFilter && CutsBody)
            response.Abort();
        else
            response.Close();
    }
}
