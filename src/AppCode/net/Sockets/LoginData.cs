namespace GameEngine.Net;

/// <summary>Who connects. A link that was opened with it begins with the active byte.</summary>
internal sealed record LoginData(string loginUid, int serverId, string ticket);
