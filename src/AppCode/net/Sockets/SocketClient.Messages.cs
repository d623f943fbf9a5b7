namespace GameEngine.Net;

public sealed partial class SocketClient
{
    public const int SEND_TIMEOUT = 1000;
    public const int RECV_TIMEOUT = 1000;

    /// <summary>Size of a frame's length prefix in bytes. The length doesn't include the prefix.</summary>
    public const int MSG_HEAD_LEN = 4;

    public const int BUFFER_SIZE = 65535;

    private readonly Queue<NetMessage> _receivedMessages = [];
    private readonly Queue<byte[]> _framesToSend = [];
    private ushort _readId;

    /// <summary>Called once for each message, in the order in which the server sent them.</summary>
    public NetMsgCallFunc? netMsgCallFunc { get; set; }

    /// <summary>Sequence ID of the last delivered message that had one.</summary>
    public ushort readID
    {
        get => _readId;
        set
        {
            if (value != 0)
                _readId = value;
        }
    }

    /// <summary>Sequence ID of the last sent message.</summary>
    public ushort sendID { get; set; }

    /// <summary>Queues a message and returns its sequence ID.</summary>
    public ushort SendMessage(ushort protoID, LuaByteBuffer payload)
    {
        if (!_isInitialized)
            throw new InvalidOperationException("Init comes before the first message.");

        // Sequence IDs run from 1 to 65535; 0 means that a message has none.
        sendID = sendID == ushort.MaxValue ? (ushort)1 : (ushort)(sendID + 1);

        var frame = new ByteBuffer();
        frame.WriteInt(payload.buffer.Length + 4);
        frame.WriteShort((short)sendID);
        frame.WriteShort((short)protoID);
        frame.WriteBuffer(payload);
        _framesToSend.Enqueue(frame.ToBytes());
        frame.Close();
        return sendID;
    }

    private void WriteNext()
    {
        if (_connection is not { IsOpen: true, IsWriting: false } connection || !_framesToSend.TryDequeue(out var bytes))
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
