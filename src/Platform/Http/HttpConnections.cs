using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Platform;

/// <summary>HTTP clients for all requests. They share their cookies.</summary>
public static class HttpConnections
{
    private static readonly TimeSpan s_connectionAttemptDelay = TimeSpan.FromMilliseconds(250);

    private static readonly CookieContainer s_cookies = new();

    /// <summary>Reuses connections.</summary>
    internal static HttpClient PooledClient { get; private set; } = CreatePooledClient();

    /// <summary>Opens a new connection for each request: the server may be closing a reused one, and the request would be lost.</summary>
    internal static HttpClient UnpooledClient { get; } = CreateClient(TimeSpan.Zero);

    /// <summary>Makes later requests open new connections: an old connection may still lead to a captive portal.</summary>
    public static void RenewPooledClient() => PooledClient = CreatePooledClient();

    /// <summary>Happy Eyeballs: tries another address every 250 ms, or earlier after a failure, and uses the first that responds.</summary>
    internal static async Task<Stream> Connect(IPAddress[] addresses, int port, CancellationToken cancellationToken)
    {
        using var race = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken);
        var attempts = new List<Task<Socket>>();
        foreach (var address in addresses)
            attempts.Add(Try(address, attempts.LastOrDefault(), attempts.Count * s_connectionAttemptDelay));

        Socket? first = null;
        await foreach (var attempt in Task.WhenEach(attempts).ConfigureAwait(false))
        {
            if (!attempt.IsCompletedSuccessfully)
                continue;

            if (first == null)
                first = attempt.Result;
            else
                attempt.Result.Dispose();
        }

        return new NetworkStream(first ?? await attempts[^1].ConfigureAwait(false), ownsSocket: true);

        async Task<Socket> Try(IPAddress address, Task? before, TimeSpan wait)
        {
            if (before != null)
                await Task.WhenAny(before, Task.Delay(wait, race.Token)).ConfigureAwait(false);

            var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            try
            {
                await socket.ConnectAsync(address, port, race.Token).ConfigureAwait(false);

                // Cancels the other attempts. Otherwise, the next attempt would start as soon as this one completes.
                race.Cancel();
                return socket;
            }
            catch
            {
                socket.Dispose();
                throw;
            }
        }
    }

    private static HttpClient CreatePooledClient() => CreateClient(TimeSpan.FromMinutes(5));

    private static HttpClient CreateClient(TimeSpan connectionLifetime) => new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.All,
        RequestHeaderEncodingSelector = static (_, _) => Encoding.UTF8,
        PooledConnectionLifetime = connectionLifetime,
        CookieContainer = s_cookies,
        Proxy = new SystemProxy(),
        ConnectCallback = static async (context, cancel) =>
        {
            var server = context.DnsEndPoint;
            var addresses = await Dns.GetHostAddressesAsync(server.Host, cancel).ConfigureAwait(false);
            return await Connect(addresses, server.Port, cancel).ConfigureAwait(false);
        },
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };
}
