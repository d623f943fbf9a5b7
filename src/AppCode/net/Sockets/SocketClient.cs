using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace GameEngine.Net;

/// <summary>
/// The game's connection to its server. Scripts implement the protocol; this class transports their messages and reports its state. Main
/// thread only: <see cref="Update"/> collects what other threads have received.
/// </summary>
[LuaVisible]
public sealed partial class SocketClient
{
    public const int STATE_UNCONNECTED = 1;
    public const int STATE_CONNECTING = 2;
    public const int STATE_CONNECTED = 4;
    public const int REASON_WRONG_PARAMS = 1 << 8;
    public const int REASON_CONNECT_FAILED = 1 << 9;
    public const int REASON_TIMEOUT = 1 << 10;
    public const int REASON_RECONNECT = 1 << 11;
    public const int REASON_ERROR_CLOSE = 1 << 12;
    public const int REASON_ACTIVE_CLOSE = 1 << 13;
    public const int REASON_SWITCH_BGP = 1 << 14;
    public const int REASON_HIGH_DELAY = 1 << 15;
    public const int REASON_TCP_DISCONNECT = 1 << 16;
    public const int REASON_RECEIVE_FAILED = 1 << 17;

    // Unused; kept for the scripts.
    public const int SEND_TIMEOUT = 1000;
    public const int RECV_TIMEOUT = 1000;

    /// <summary>Size of a frame's length prefix in bytes. The length doesn't include the prefix.</summary>
    public const int MSG_HEAD_LEN = 4;

    public const int BUFFER_SIZE = 65535;

    private readonly Queue<int> _newStates = [];
    private int _state = STATE_UNCONNECTED;
    private readonly Queue<NetMessage> _receivedMessages = [];
    private readonly Queue<byte[]> _framesToSend = [];
    private ushort _lastDeliveredSequenceId;
    private bool _isInitialized;

    internal SocketClient()
    {
    }

    public static SocketClient Instance { get; } = new();

    /// <summary>Called for each new value of <see cref="State"/>.</summary>
    public Action<int>? netStateCallFunc { get; set; }

    /// <summary>A STATE_ constant, combined with REASON_ flags that explain it.</summary>
    public int State
    {
        get => _state;
        set
        {
            if (_state == value)
                return;

            _state = value;
            _newStates.Enqueue(value);
        }
    }

    /// <summary>Called once for each message, in the order in which the server sent them.</summary>
    public NetMsgCallFunc? netMsgCallFunc { get; set; }

    /// <summary>Sequence ID of the last delivered message that had one.</summary>
    public ushort readID
    {
        get => _lastDeliveredSequenceId;
        set
        {
            if (value != 0)
                _lastDeliveredSequenceId = value;
        }
    }

    /// <summary>Sequence ID of the last sent message.</summary>
    public ushort sendID { get; set; }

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

        PollHostLookup();
        PollConnection();
        DeliverStates();
        if (CloseIfLost())
            return;

        SendNextFrame();
        DeliverMessages();
    }

    public static bool UtilIsState(int netState, int state) => (netState & 0xFF) == state;

    public static int UtilAddReason(int netState, int reason) => netState | reason;

    /// <summary>Replaces the STATE_ code. Of the REASON_ flags, only those in the second byte are kept.</summary>
    public static int UtilUpdateState(int netState, int state) => state | netState & 0xFF00;

    /// <summary>Logs the machine's gateways and IP addresses.</summary>
    public void CheckNetwork()
    {
        foreach (var network in NetworkInterface.GetAllNetworkInterfaces())
        {
            if (network.OperationalStatus == OperationalStatus.Up
                && network.GetIPProperties().GatewayAddresses is [var gateway, ..])
                GameConsole.Log($"ip proper {gateway.Address}");
        }

        _ = LogLocalAddressesAsync();
    }

    /// <summary>Queues a message and returns its sequence ID.</summary>
    public ushort SendMessage(ushort protoID, LuaByteBuffer payload)
    {
        if (!_isInitialized)
            throw new InvalidOperationException("Call Init before the first message.");

        // Sequence IDs run from 1 to 65535; 0 means that a message has none.
        sendID = sendID == ushort.MaxValue ? (ushort)1 : (ushort)(sendID + 1);

        var frame = new ByteBuffer();
        frame.WriteInt(payload.buffer.Length + FrameReader.IdsLength);
        frame.WriteShort((short)sendID);
        frame.WriteShort((short)protoID);
        frame.WriteBuffer(payload);
        _framesToSend.Enqueue(frame.ToBytes());
        frame.Close();
        return sendID;
    }

    private void Reset()
    {
        connectTimeout = CONNECT_TIMEOUT;
        host = "";
        port = 0;
        netStateCallFunc = null;
        netMsgCallFunc = null;
        _loginData = null;
        _isReconnecting = false;
        _isSwitchingBgp = false;
        _hasHighDelay = false;
        _state = STATE_UNCONNECTED;
        _newStates.Clear();
        _lastDeliveredSequenceId = 0;
        sendID = 0;
        _receivedMessages.Clear();
        _framesToSend.Clear();
    }

    private void DeliverStates()
    {
        while (_newStates.TryDequeue(out var state))
            netStateCallFunc?.Invoke(state);
    }

    private static async Task LogLocalAddressesAsync()
    {
        try
        {
            foreach (var address in await Dns.GetHostAddressesAsync(Dns.GetHostName()))
                GameConsole.Log($"ip address {address}");
        }
        catch (SocketException exception)
        {
            GameConsole.LogException(exception);
        }
    }

    private void SendNextFrame()
    {
        if (_connection is not { WasEstablished: true, IsWriting: false } connection || !_framesToSend.TryDequeue(out var bytes))
            return;

        if (connection.IsConnected)
            connection.Write(bytes);
        else
            GameConsole.Error("client.connected----->>false");
    }

    private void DeliverMessages()
    {
        while (_receivedMessages.TryDequeue(out var message))
        {
            // Set on delivery, not on receipt: connecting drops undelivered messages, and the server must send them again.
            readID = message.SequenceId;
            netMsgCallFunc?.Invoke(message.ProtocolId, new LuaByteBuffer(message.Payload), message.Payload.Length);
        }
    }
}

/// <summary>Called for each message from the server.</summary>
[LuaVisible]
public delegate void NetMsgCallFunc(ushort protoID, LuaByteBuffer payload, int length);
