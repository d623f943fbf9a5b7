namespace GameEngine.ResNS;

/// <summary>The result of a request.</summary>
[LuaVisible]
public sealed class LoadResult(ResItem? ri, object? p = null)
{
    /// <summary>Includes a reference for the caller. Null if the load failed.</summary>
    public ResItem? item = ri;

    /// <summary>The value passed with the request.</summary>
    public object? param = p;
}
