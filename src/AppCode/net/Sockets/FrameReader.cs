using System.Buffers.Binary;

namespace GameEngine.Net;

/// <summary>
/// Splits the received bytes into messages. A frame consists of its length, a sequence ID, a protocol ID and the payload.
/// </summary>
internal sealed class FrameReader
{
    /// <summary>Size of the sequence ID and protocol ID together, in bytes.</summary>
    public const int IdsLength = 2 * sizeof(ushort);

    private const int HeaderLength = SocketClient.MSG_HEAD_LEN + IdsLength;
    private const int MaxFrameLength = 64 << 20;

    private readonly byte[] _header = new byte[HeaderLength];
    private int _headerBytesRead;
    private byte[] _payload = [];
    private int _payloadBytesRead;

    /// <summary>Adds the messages that are complete. Returns false if a frame's length is invalid.</summary>
    public bool TryReadMessages(ReadOnlySpan<byte> data, Queue<NetMessage> messages)
    {
        while (true)
        {
            if (_headerBytesRead < HeaderLength)
            {
                _headerBytesRead += MoveBytes(ref data, _header.AsSpan(_headerBytesRead));
                if (_headerBytesRead < SocketClient.MSG_HEAD_LEN)
                    return true;

                var length = BinaryPrimitives.ReadInt32BigEndian(_header);
                if (length is < IdsLength or > MaxFrameLength)
                    return false;
                if (_headerBytesRead < HeaderLength)
                    return true;

                _payload = GC.AllocateUninitializedArray<byte>(length - IdsLength);
                _payloadBytesRead = 0;
            }

            _payloadBytesRead += MoveBytes(ref data, _payload.AsSpan(_payloadBytesRead));
            if (_payloadBytesRead < _payload.Length)
                return true;

            var sequenceId = BinaryPrimitives.ReadUInt16BigEndian(_header.AsSpan(SocketClient.MSG_HEAD_LEN));
            var protocolId = BinaryPrimitives.ReadUInt16BigEndian(_header.AsSpan(SocketClient.MSG_HEAD_LEN + sizeof(ushort)));
            messages.Enqueue(new NetMessage(sequenceId, protocolId, _payload));
            _headerBytesRead = 0;
        }
    }

    private static int MoveBytes(ref ReadOnlySpan<byte> data, Span<byte> target)
    {
        var count = Math.Min(data.Length, target.Length);
        data[..count].CopyTo(target);
        data = data[count..];
        return count;
    }
}

/// <summary>A message received from the server.</summary>
/// <param name="SequenceId">Assigned by the server; 0 if the message has none.</param>
internal readonly record struct NetMessage(ushort SequenceId, ushort ProtocolId, byte[] Payload);
