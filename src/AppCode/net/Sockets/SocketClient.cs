namespace GameEngine.Net;

/// <summary>
/// The game's one link to its server. The scripts own the protocol: this carries their messages and tells them how the
/// link fares. Main thread only; what happened on the link comes in with <see cref="Update"/>.
/// </summary>
[LuaVisible]
public sealed partial class SocketClient
{
    private bool m_Inited;

    internal SocketClient()
    {
    }

    public static SocketClient Instance { get; } = new();

    /// <summary>Must come before the callbacks are set and before the first connect.</summary>
    public void Init()
    {
        if (m_Inited)
            return;

        Reset();
        m_Inited = true;
    }

    public void Destroy()
    {
        if (!m_Inited)
            return;

        Close();
        Reset();
        m_Inited = false;
    }

    /// <summary>Hands the scripts the new states and messages, and writes at most one message. Once a frame.</summary>
    public void Update()
    {
        if (!m_Inited)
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
        m_LoginData = null;
        m_ReconnectFlag = false;
        m_SwitchBgpFlag = false;
        m_HighDelayFlag = false;
        m_NetState = STATE_UNCONNECTED;
        m_NetStateQueue.Clear();
        m_ReadMsgID = 0;
        sendID = 0;
        m_ReadMsgQueue.Clear();
        m_SendMsgQueue.Clear();
    }
}
