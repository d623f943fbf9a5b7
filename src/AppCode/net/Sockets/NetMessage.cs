namespace GameEngine.Net;

/// <summary>A received frame.</summary>
/// <param name="SequenceId">Assigned by the server; 0 if the message isn't counted.</param>
internal readonly record struct NetMessage(ushort SequenceId, ushort ProtocolId, byte[] Payload);
