namespace GameEngine.Net;

/// <summary>Called for each message from the server.</summary>
[LuaVisible]
public delegate void NetMsgCallFunc(ushort protoID, LuaByteBuffer payload, int length);
