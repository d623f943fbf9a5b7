namespace GameEngine.Net;

/// <summary>Receives one message of the server.</summary>
[LuaVisible]
public delegate void NetMsgCallFunc(ushort protoID, LuaByteBuffer payload, int length);
