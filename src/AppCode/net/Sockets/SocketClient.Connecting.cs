using System.Net;
using System.Net.Sockets;

namespace GameEngine.Net;

// Connecting, reconnecting and closing.
public sealed partial class SocketClient
{
    public const int CONNECT_TIMEOUT = 5000;

    private Connection? _connection;
    private HostLookup? _hostLookup;
    private LoginData? _loginData;
    private bool _isReconnecting;
    private bool _isSwitchingBgp;
    private bool _hasHighDelay;
    private double _connectStartTime;

    /// <summary>An attempt to connect fails after this many milliseconds. Negative values disable the timeout.</summary>
    public int connectTimeout { get; set; } = CONNECT_TIMEOUT;

    /// <summary>The IP address of the last attempt to connect.</summary>
    public string host { get; set; } = "";

    public int port { get; set; }

    /// <summary>Resolves a host name. Tests replace this.</summary>
    internal Func<string, Task<IPAddress[]>> ResolveHost { get; set; } = Dns.GetHostAddressesAsync;

    /// <param name="switchBgp">Whether to add <see cref="REASON_SWITCH_BGP"/> to the reported states. Has no other effect.</param>
    public void ConnectServer(string host, int port, bool switchBgp) => Connect(host, port, switchBgp, login: null);

    public void ConnectServer(string host, int port, bool switchBgp, string uid, int serverId, string ticket) =>
        Connect(host, port, switchBgp, new LoginData(uid, serverId, ticket));

    /// <summary>Connects with the login of the last connection. The flags only add reasons to the reported states.</summary>
    public void ReconnectServer(string host, int port, bool switchBgp, bool highDelay)
    {
        _isReconnecting = true;
        _isSwitchingBgp = switchBgp;
        _hasHighDelay = highDelay;
        ConnectServerImpl(host, port);
    }

    /// <summary>Closes the connection or cancels the attempt to connect, and reports the reason to the scripts.</summary>
    public void Close(int reason = REASON_ACTIVE_CLOSE)
    {
        _hostLookup = null;
        if (_connection != null)
        {
            // Scripts may send a last message right before they close the connection.
            while (IsConnected() && _framesToSend.TryDequeue(out var bytes))
                _connection.Write(bytes);
            _connection.TakeMessages(_receivedMessages);
            _connection.Dispose();
            _connection = null;
        }

        _framesToSend.Clear();
        if (UtilIsState(_state, STATE_CONNECTING) || UtilIsState(_state, STATE_CONNECTED))
            State = STATE_UNCONNECTED | reason | (_isSwitchingBgp ? REASON_SWITCH_BGP : 0);
    }

    public bool IsConnected() => UtilIsState(_state, STATE_CONNECTED) && _connection is { IsConnected: true };

    private void Connect(string host, int port, bool switchBgp, LoginData? login)
    {
        _loginData = login;
        _isReconnecting = false;
        _isSwitchingBgp = switchBgp;
        _hasHighDelay = false;
        ConnectServerImpl(host, port);
    }

    private void ConnectServerImpl(string host, int port)
    {
        if (!_isInitialized)
            throw new InvalidOperationException("Call Init before the first connection.");

        Close();
        _receivedMessages.Clear();
        if (IPAddress.TryParse(host, out var address))
            Open(address, port);
        else
            _hostLookup = new HostLookup(host, port, ResolveHost(host));
    }

    private void PollHostLookup()
    {
        if (_hostLookup is not { Addresses.IsCompleted: true } lookup)
            return;

        _hostLookup = null;
        if (ChooseNextAddress(lookup) is { } address)
        {
            Open(address, lookup.Port);
            return;
        }

        GameConsole.Error($"-connect() 不可用的ip地址, {lookup.Host}");

        // The State property ignores repeated values, but scripts wait for a report of each failure.
        _state = STATE_UNCONNECTED | REASON_WRONG_PARAMS;
        _newStates.Enqueue(_state);
    }

    /// <summary>The address after the one tried last, since some of the host's addresses may not respond.</summary>
    private IPAddress? ChooseNextAddress(HostLookup lookup)
    {
        if (lookup.Addresses.IsCompletedSuccessfully)
        {
            var addresses = lookup.Addresses.Result;
            var last = Array.FindIndex(addresses, address => address.ToString() == host);
            return addresses.Length == 0 ? null : addresses[(last + 1) % addresses.Length];
        }

        GameConsole.Error($"-connect() DNS解析失败: {lookup.Host}, {lookup.Addresses.Exception?.InnerException}");
        return null;
    }

    private void Open(IPAddress address, int port)
    {
        host = address.ToString();
        this.port = port;
        State = STATE_CONNECTING
            | (_isReconnecting ? REASON_RECONNECT : 0)
            | (_isSwitchingBgp ? REASON_SWITCH_BGP : 0)
            | (_hasHighDelay ? REASON_HIGH_DELAY : 0);
        try
        {
            _connection = new Connection(new IPEndPoint(address, port));
            _connection.Start();
            _connectStartTime = Engine.Current.Clock.RealSeconds;
        }
        catch (Exception exception) when (exception is ArgumentException or SocketException)
        {
            GameConsole.Error($"[SocketClient] REASON_ERROR_CLOSE 3, {exception}");
            Close(REASON_ERROR_CLOSE);
        }
    }

    /// <summary>Collects messages and state changes from the connection's threads.</summary>
    private void PollConnection()
    {
        if (_connection is not { } connection)
            return;

        connection.TakeMessages(_receivedMessages);
        if (connection.WasEstablished && UtilIsState(_state, STATE_CONNECTING))
        {
            State = UtilUpdateState(_state, STATE_CONNECTED);
            if (_loginData != null)
                _framesToSend.Enqueue([_isReconnecting ? (byte)1 : (byte)0]);
        }

        if (connection.EndReason is not 0 and var reason)
            Close(reason);
    }

    /// <summary>Closes the connection after a timeout or a disconnect. Returns whether it did.</summary>
    private bool CloseIfLost()
    {
        if (_connection is { WasEstablished: false } && connectTimeout >= 0
            && Engine.Current.Clock.RealSeconds - _connectStartTime >= connectTimeout / 1000.0)
        {
            GameConsole.Error("socket connect timeout");
            Close(REASON_TIMEOUT);
            return true;
        }

        if (!UtilIsState(_state, STATE_CONNECTED) || IsConnected())
            return false;

        if (_connection == null)
        {
            GameConsole.Log("[SocketClient] REASON_ERROR_CLOSE 1");
            Close(REASON_ERROR_CLOSE);
        }
        else
        {
            GameConsole.Log("[SocketClient] REASON_ERROR_CLOSE 2");
            Close(REASON_ERROR_CLOSE | REASON_TCP_DISCONNECT);
        }

        return true;
    }

    private sealed record HostLookup(string Host, int Port, Task<IPAddress[]> Addresses);
}

/// <summary>The player's login. A connection with a login starts by sending one byte: 1 if it is a reconnect, otherwise 0.</summary>
internal sealed record LoginData(string loginUid, int serverId, string ticket);
