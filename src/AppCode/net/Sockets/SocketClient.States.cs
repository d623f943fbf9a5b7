namespace GameEngine.Net;

// A state value has a STATE_ code in the low byte and REASON_ flags in the higher bits.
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

    private readonly Queue<int> _newStates = [];
    private int _state = STATE_UNCONNECTED;

    /// <summary>Called for each new value of <see cref="State"/>.</summary>
    public Action<int>? netStateCallFunc { get; set; }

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

    public static bool UtilIsState(int netState, int state) => (netState & 0xFF) == state;

    public static int UtilAddReason(int netState, int reason) => netState | reason;

    /// <summary>Replaces the STATE_ code and keeps the reasons in the second byte.</summary>
    public static int UtilUpdateState(int netState, int state) => state | netState & 0xFF00;

    private void DeliverStates()
    {
        while (_newStates.TryDequeue(out var state))
            netStateCallFunc?.Invoke(state);
    }
}
