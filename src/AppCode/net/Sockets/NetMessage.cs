namespace GameEngine.Net;

/// <summary>A message received from the server.</summary>
/// <param name="SequenceId">Assigned by the server; 0 if the message has none.</param>
internal readonly record struct NetMessage(ushort SequenceId, ushort ProtocolId, byte[] Payload);
