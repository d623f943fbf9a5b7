namespace GameEngine.Net;

/// <summary>
/// The game's one link to its server. The scripts own the protocol: this carries their messages and tells them how the
/// link fares. Main thread only; what happened on the link comes in with <see cref="Update"/>.
/// </summary>
[LuaVisible]
public sealed partial class SocketClient
{
    private bool _isInitialized;

    internal SocketClient()
    {
    }

    public static SocketClient Instance { get; } = new();

    /// <summary>Must come before the callbacks are set and before the first connect.</summary>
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

    /// <summary>Hands the scripts the new states and messages, and writes at most one message. Once a frame.</summary>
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
