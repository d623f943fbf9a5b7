using System.Net;
using System.Net.Sockets;

namespace Platform;

/// <summary>How requests reach their servers. Cookies are common to all.</summary>
internal static class HttpConnections
{
    private static readonly TimeSpan s_headStart = TimeSpan.FromMilliseconds(250);

    private static readonly CookieContainer s_cookies = new();

    /// <summary>Keeps connections for what follows at once.</summary>
    public static HttpClient Kept { get; } = Create(TimeSpan.FromMinutes(5));

    /// <summary>Opens a connection for each request: a kept one may be closing, and what is sent there gets lost.</summary>
    public static HttpClient Single { get; } = Create(TimeSpan.Zero);

    /// <summary>Connects to the address that answers first. A dead one may stay silent, so the next soon joins in.</summary>
    public static async Task<Stream> Connect(IPAddress[] addresses, int port, CancellationToken cancel)
    {
        using var race = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        var attempts = new List<Task<Socket>>();
        foreach (var address in addresses)
            attempts.Add(Try(address, attempts.LastOrDefault(), attempts.Count * s_headStart));

        Socket? first = null;
        await foreach (var attempt in Task.WhenEach(attempts).ConfigureAwait(false))
        {
            if (!attempt.IsCompletedSuccessfully)
                continue;

            if (first == null)
                first = attempt.Result;
            else
                attempt.Result.Dispose();
            race.Cancel();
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
                return socket;
            }
            catch
            {
                socket.Dispose();
                throw;
            }
        }
    }

    private static HttpClient Create(TimeSpan lifetime) => new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.All,
        PooledConnectionLifetime = lifetime,

        // One that leads to a network's login page must be gone once the player has logged in.
        PooledConnectionIdleTimeout = TimeSpan.FromSeconds(2),
        CookieContainer = s_cookies,
        Proxy = new OutwardProxy(),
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
