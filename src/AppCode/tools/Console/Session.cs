namespace LuaMon;

/// <summary>A developer's script that is waiting to run.</summary>
public sealed record Session(string eventType, string luaPath, string luaCode, ClientController clientController);
