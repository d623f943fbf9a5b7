using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Platform.Tests.Http;

public sealed class HttpRequestTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Get_SendsHeaders_AndReturnsStatusHeadersAndText()
    {
        using var server = new TestServer(context =>
        {
            if (context.Request.Url!.AbsolutePath == "/old")
            {
                context.Response.Redirect("/new");
                context.Response.Close();
                return;
            }

            context.Response.AddHeader("X-One", "1");
            context.Response.AddHeader("X-Two", "2");
            context.Response.ContentType = "text/plain; charset=iso-8859-1";
            Close(context, [.. "caf"u8, 0xE9, .. Encoding.ASCII.GetBytes(context.Request.Headers["If-None-Match"]!)]);
        });
        using var request = HttpRequest.Get(server.Address + "old");
        request.SetHeader("If-None-Match", "\"tag\"");

        Finish(request.Send());

        Assert.Equal((200, "", "café\"tag\"", server.Address + "new"), (request.StatusCode, request.Error, request.Text, request.Url));
        var headers = request.ResponseHeaders.Where(header => header.Key.StartsWith("X-", StringComparison.Ordinal));
        Assert.Equal(["1", "2"], headers.Select(header => header.Value));
    }

    [Theory]
    [InlineData(304, false)]
    [InlineData(404, true)]
    [InlineData(500, true)]
    public void ResponseWithoutBody_HasEmptyBytes(int status, bool isError)
    {
        using var server = new TestServer(context =>
        {
            context.Response.StatusCode = status;
            context.Response.Close();
        });
        using var request = HttpRequest.Get(server.Address);
        Finish(request.Send());
        Assert.Equal((status, isError), (request.StatusCode, request.HasFailed));
        Assert.Empty(request.Bytes!);
    }

    [Fact]
    public void Post_SendsFormFieldsInOrder()
    {
        using var server = new TestServer(context =>
        {
            using var reader = new StreamReader(context.Request.InputStream);
            Close(context, Encoding.UTF8.GetBytes($"{context.Request.HttpMethod} {context.Request.ContentType} {reader.ReadToEnd()}"));
        });
        var form = new HttpForm();
        form.Add("b", "a b&城");
        form.Add("a", "5");
        using var request = HttpRequest.Post(server.Address, form);
        Finish(request.Send());
        Assert.Equal("POST application/x-www-form-urlencoded b=a+b%26%E5%9F%8E&a=5", request.Text);
    }

    [Theory]
    [InlineData("gbk", "CEC4")]
    [InlineData("\"gb18030\"", "CEC4")]
    [InlineData("big5", "A4E5")]
    [InlineData("Shift_JIS", "95B6")]
    [InlineData("euc-kr", "D9FE")]
    [InlineData("utf-8", "E69687")]
    [InlineData("none such", "E69687")]
    [InlineData("utf-7", "E69687")]
    public void Text_UsesCharsetOfResponse(string charset, string bytes)
    {
        using var server = new TestServer(context =>
        {
            context.Response.ContentType = "text/plain; charset=" + charset;
            Close(context, Convert.FromHexString(bytes));
        });
        using var request = HttpRequest.Get(server.Address).Send();
        Finish(request);
        Assert.Equal("文", request.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Request_IsRetried_WhenServerClosesConnection(bool isForm)
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var served = 0;
        _ = Listen();
        var address = $"http://{listener.LocalEndpoint}/";
        var form = new HttpForm();
        form.Add("a", "1");
        using var first = HttpRequest.Get(address).Send();
        Finish(first);
        using var second = (isForm ? HttpRequest.Post(address, form) : HttpRequest.Get(address)).Send();
        Finish(second);
        Assert.Equal(("", "ok", 2), (second.Error, second.Text, served));

        async Task Listen()
        {
            while (true)
                _ = AnswerOnce(await listener.AcceptSocketAsync());
        }

        async Task AnswerOnce(Socket socket)
        {
            using var connection = socket;
            var (request, buffer) = ("", new byte[1000]);
            while (!request.EndsWith(request.StartsWith('P') ? "a=1" : "\r\n\r\n", StringComparison.Ordinal))
                request += Encoding.ASCII.GetString(buffer, 0, await socket.ReceiveAsync(buffer));
            served++;
            await socket.SendAsync("HTTP/1.0 200 OK\r\nContent-Length: 2\r\n\r\nok"u8.ToArray());

            // The next request arrives, but the server doesn't read it.
            await socket.ReceiveAsync(Array.Empty<byte>());
        }
    }

    /// <summary>
    /// With many parallel requests, one of them may only get connections that are being closed. .NET gives up after four attempts.
    /// </summary>
    [Fact]
    public void Request_IsRetried_AfterSeveralClosedConnections()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var ended = 0;
        _ = Listen();
        using var request = HttpRequest.Get($"http://{listener.LocalEndpoint}/").Send();
        Finish(request);
        Assert.Equal(("", "ok"), (request.Error, request.Text));

        async Task Listen()
        {
            while (true)
                _ = Respond(await listener.AcceptSocketAsync());
        }

        async Task Respond(Socket socket)
        {
            using var connection = socket;
            await socket.ReceiveAsync(new byte[1000]);
            if (Interlocked.Increment(ref ended) > 4)
                await socket.SendAsync("HTTP/1.0 200 OK\r\nContent-Length: 2\r\n\r\nok"u8.ToArray());
        }
    }

    [Fact]
    public async Task Connect_SkipsUnreachableAddresses()
    {
        using var live = new TcpListener(IPAddress.Loopback, 0);
        live.Start();
        var port = ((IPEndPoint)live.LocalEndpoint).Port;
        var refusing = IPAddress.Parse("127.0.0.2");

        // If the queue of pending connections is full, further ones get no response.
        var silent = IPAddress.Parse("127.0.0.3");
        using var full = new TcpListener(silent, port);
        full.Start(0);
        using var queued = new TcpClient();
        await queued.ConnectAsync(silent, port);

        using var spare = new TcpListener(IPAddress.Parse("127.0.0.4"), port);
        spare.Start();

        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(5));
        IPAddress[] addresses = [silent, silent, refusing, IPAddress.Loopback, IPAddress.Parse("127.0.0.4")];
        await using var connection = await HttpConnections.Connect(addresses, port, limit.Token);
        Assert.False(spare.Pending());
        await Assert.ThrowsAsync<SocketException>(() => HttpConnections.Connect([refusing], port, limit.Token));
    }

    [Fact]
    public void Proxy_IsBypassed_ForLocalAddresses()
    {
        using var server = new TestServer(context => Close(context, "here"u8.ToArray()));
        var defaultProxy = HttpClient.DefaultProxy;
        HttpClient.DefaultProxy = new WebProxy(server.Address);
        try
        {
            using var local = HttpRequest.Get("http://127.0.0.1:1/").Send();
            using var remote = HttpRequest.Get("http://elsewhere.test/").Send();
            Finish(local);
            Finish(remote);
            Assert.Equal(0, local.StatusCode);
            Assert.NotEqual(0, remote.StatusCode);
        }
        finally
        {
            HttpClient.DefaultProxy = defaultProxy;
        }
    }

    [Fact]
    public void MissingResponse_IsErrorWithStatusZero()
    {
        using var silent = new TestServer(_ => { });
        using var late = HttpRequest.Get(silent.Address);
        late.Timeout = 1;
        late.Send();
        using var refused = HttpRequest.Get("http://127.0.0.1:1/").Send();
        using var missing = HttpRequest.Get("/no/such file").Send();
        using var broken = HttpRequest.Get("http://").Send();
        foreach (var request in new[] { refused, missing, broken, late })
        {
            Finish(request);
            Assert.True(request.HasFailed);
            Assert.Equal(0, request.StatusCode);
            Assert.Null(request.Bytes);
        }
    }

    [Theory]
    [InlineData("{0}")]
    [InlineData("file://{0}")]
    public void LocalFiles_AreRead_ByPathOrUrl(string form)
    {
        var path = Path.Combine(_game.Engine.Folders.Package, "a 城#.txt");
        File.WriteAllText(path, "hi");
        foreach (var address in new[] { path, Uri.EscapeDataString(path).Replace("%2F", "/") })
        {
            using var request = HttpRequest.Get(string.Format(form, address)).Send();
            Finish(request);
            Assert.Equal((200, "hi"), (request.StatusCode, request.Text));
        }
    }

    [Fact]
    public void Bundle_IsCached_PerVersion()
    {
        var served = 0;
        using var server = new TestServer(context => Close(context, TestBundle.Pack("a", ("n.txt", $"{++served}"))));
        string Fetch(uint? version)
        {
            using var request = HttpRequest.GetBundle(server.Address + "a.assetbundle", version).Send();
            Finish(request);
            var text = request.Bundle!.Load<TextAsset>("n")!.Text;
            request.Bundle.Close(destroyAssets: true);
            return text;
        }

        Assert.Equal(["1", "1", "2", "3", "1"], new[] { Fetch(7), Fetch(7), Fetch(8), Fetch(null), Fetch(7) });
        BundleCache.Clear();
        Assert.Equal("4", Fetch(7));
    }

    [Fact]
    public void Texture_IsNull_ForInvalidImage()
    {
        var path = Path.Combine(_game.Engine.Folders.Package, "a.png");
        File.WriteAllBytes(path, TestBundle.CreateImage(3, 2));
        using var image = HttpRequest.GetTexture(path).Send();
        Finish(image);
        Assert.Equal(3, image.Texture!.Width);

        File.WriteAllText(path, "no picture");
        using var text = HttpRequest.GetTexture(path).Send();
        Finish(text);
        Assert.True(text.Texture == null && !text.HasFailed);
    }

    /// <summary>Waits without running frames, which requests don't need.</summary>
    private static void Finish(HttpRequest request) =>
        Assert.True(SpinWait.SpinUntil(() => request.IsDone, TimeSpan.FromSeconds(10)));

    private static void Close(HttpListenerContext context, byte[] body) => context.Response.Close(body, willBlock: true);
}
