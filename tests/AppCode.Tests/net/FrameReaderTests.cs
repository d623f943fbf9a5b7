using GameEngine.Net;

namespace AppCode.Tests.net;

public class FrameReaderTests
{
    private static readonly byte[][] s_payloads = [[], [1, 2, 3], [], [.. Enumerable.Range(0, 20).Select(i => (byte)i)]];

    [Fact]
    public void Read_ReturnsEachMessageOnce_WhereverDataIsSplit()
    {
        var frames = s_payloads.Select((payload, i) => GameServer.Peer.Frame((ushort)i, (ushort)(60000 + i), payload)).ToArray();
        var stream = frames.SelectMany(frame => frame).ToArray();
        for (var split = 0; split <= stream.Length; split++)
        {
            var reader = new FrameReader();
            var messages = new Queue<NetMessage>();
            Assert.True(reader.TryReadMessages(stream.AsSpan(0, split), messages));
            var end = 0;
            Assert.Equal(frames.Count(frame => (end += frame.Length) <= split), messages.Count);

            reader.TryReadMessages(stream.AsSpan(split), messages);
            Check(messages);
        }

        var slow = new FrameReader();
        var single = new Queue<NetMessage>();
        for (var i = 0; i < stream.Length; i++)
            slow.TryReadMessages(stream.AsSpan(i, 1), single);
        Check(single);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    [InlineData(-1)]
    [InlineData(int.MaxValue)]
    [InlineData((64 << 20) + 1)]
    public void Read_Fails_AfterPreviousMessages_WhenLengthIsInvalid(int length)
    {
        var bytes = new ByteBuffer();
        bytes.WriteBytes(GameServer.Peer.Frame(1, 2, []));
        bytes.WriteInt(length);
        var messages = new Queue<NetMessage>();
        Assert.False(new FrameReader().TryReadMessages(bytes.ToBytes(), messages));
        Assert.Single(messages);
    }

    private static void Check(Queue<NetMessage> messages)
    {
        Assert.Equal(s_payloads, messages.Select(message => message.Payload));
        Assert.Equal([60000, 60001, 60002, 60003], messages.Select(message => (int)message.ProtocolId));
    }
}
