namespace LuaMon;

/// <summary>A line that waits for the first developer.</summary>
public sealed record LogCache(string type, string log);
