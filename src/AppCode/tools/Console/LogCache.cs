namespace LuaMon;

/// <summary>A log message that is kept for the first developer who connects.</summary>
public sealed record LogCache(string type, string log);
