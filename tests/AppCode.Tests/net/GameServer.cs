using System.Net;
using System.Net.Sockets;
using GameEngine.Net;

namespace AppCode.Tests.net;

/// <summary>A small local game server that uses the game's message format.</summary>
/// <remarks>Tests either control each connection themselves, or let the server answer with <see cref="Serve"/>.</remarks>
public sealed class GameServer : IDisposable
{
    private readonly Socket _listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);

    /// <param name="port">0 selects any free port.</param>
    /// <param name="backlog">The maximum number of pending connections.</param>
    public GameServer(int port = 0, int backlog = 16)
    {
        _listener.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.ReuseAddress, true);
        _listener.Bind(new IPEndPoint(IPAddress.Loopback, port));
        _listener.Listen(backlog);
    }

    public int Port => ((IPEndPoint)_listener.LocalEndPoint!).Port;

    /// <summary>Waits for the next client.</summary>
    public Peer Accept() => new(_listener.Accept());

    /// <summary>Accepts clients and answers their messages until the server is closed. Each client has its own thread.</summary>
    /// <param name="hasLoginByte">Whether clients log in, which sends a single byte first.</param>
    public void Serve(Action<Peer, ushort, byte[]> respond, bool hasLoginByte = false) => StartThread(() =>
    {
        while (true)
        {
            var peer = Accept();
            StartThread(() =>
            {
                using (peer)
                {
                    if (hasLoginByte)
                        peer.ReadBytes(1);
                    while (true)
                    {
                        var (_, protocolId, payload) = peer.ReadMessage();
                        respond(peer, protocolId, payload);
                    }
                }
            });
        }
    });

    public void Dispose() => _listener.Dispose();

    private static void StartThread(Action work) => new Thread(() =>
    {
        try
        {
            work();
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException or EndOfStreamException)
        {
            // The client or the server has closed the connection.
        }
    }) { IsBackground = true }.Start();

    /// <summary>One connected client.</summary>
    public sealed class Peer(Socket socket) : IDisposable
    {
        private ushort _sequenceId;

        public Socket Socket { get; } = socket;

        public void Send(ushort protocolId, params byte[] payload) => SendRaw(Frame(++_sequenceId, protocolId, payload));

        public void SendRaw(params byte[] bytes) => Socket.Send(bytes);

        public (ushort SequenceId, ushort ProtocolId, byte[] Payload) ReadMessage()
        {
            var header = new ByteBuffer(ReadBytes(8), 8);
            var length = header.ReadInt();
            return ((ushort)header.ReadShort(), (ushort)header.ReadShort(), ReadBytes(length - 4));
        }

        public byte[] ReadBytes(int count)
        {
            var bytes = new byte[count];
            for (var read = 0; read < count;)
            {
                var received = Socket.Receive(bytes.AsSpan(read));
                read += received > 0 ? received : throw new EndOfStreamException();
            }

            return bytes;
        }

        public void Dispose() => Socket.Dispose();

        internal static byte[] Frame(ushort sequenceId, ushort protocolId, byte[] payload)
        {
            var frame = new ByteBuffer();
            frame.WriteInt(payload.Length + 4);
            frame.WriteShort((short)sequenceId);
            frame.WriteShort((short)protocolId);
            frame.WriteBytes(payload);
            return frame.ToBytes();
        }
    }
}
