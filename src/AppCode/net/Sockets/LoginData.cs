namespace GameEngine.Net;

/// <summary>The player's login. A connection with a login starts by sending one byte: 1 if it is a reconnect, otherwise 0.</summary>
internal sealed record LoginData(string loginUid, int serverId, string ticket);
