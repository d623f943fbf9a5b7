namespace GameEngine.Net;

/// <summary>
/// The game's connection to its server. Scripts implement the protocol; this class transports their messages and reports its state. Main
/// thread only: <see cref="Update"/> collects what other threads have received.
/// </summary>
[LuaVisible]
public sealed partial class SocketClient
{
    private bool _isInitialized;

    internal SocketClient()
    {
    }

    public static SocketClient Instance { get; } = new();

    /// <summary>Must be called before setting the callbacks and before connecting.</summary>
    public void Init()
    {
        if (_isInitialized)
            return;

        Reset();
        _isInitialized = true;
    }

    public void Destroy()
    {
        if (!_isInitialized)
            return;

        Close();
        Reset();
        _isInitialized = false;
    }

    /// <summary>Delivers new states and messages to the scripts and sends at most one message. Called every frame.</summary>
    public void Update()
    {
        if (!_isInitialized)
            return;

        FollowLookup();
        FollowConnection();
        DeliverStates();
        if (CloseIfLost())
            return;

        WriteNext();
        DeliverMessages();
    }

    private void Reset()
    {
        connectTimeout = CONNECT_TIMEOUT;
        host = "";
        port = 0;
        netStateCallFunc = null;
        netMsgCallFunc = null;
        _loginData = null;
        _isReconnect = false;
        _switchesBgp = false;
        _hasHighDelay = false;
        _state = STATE_UNCONNECTED;
        _newStates.Clear();
        _readId = 0;
        sendID = 0;
        _receivedMessages.Clear();
        _framesToSend.Clear();
    }
}
