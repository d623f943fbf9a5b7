namespace GameEngine.Net;

/// <summary>One received frame.</summary>
/// <param name="SequenceId">Counted by the server; 0 when it does not count the message.</param>
internal readonly record struct NetMessage(ushort SequenceId, ushort ProtocolId, byte[] Payload);
