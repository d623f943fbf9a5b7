namespace LuaMon;

/// <summary>A script that waits to be run.</summary>
public sealed record Session(string eventType, string luaPath, string luaCode, ClientController clientController);
