namespace LuaMon;

/// <summary>Runs a script that a developer has sent or changed, and returns its results.</summary>
/// <param name="eventType">"change" or "remove".</param>
[LuaVisible]
public delegate string RunFun(string eventType, string luaPath, string luaCode, ClientController client);
