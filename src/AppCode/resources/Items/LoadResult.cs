namespace GameEngine.ResNS;

/// <summary>The result of a request.</summary>
[LuaVisible]
public sealed class LoadResult(ResItem? ri, object? p = null)
{
    /// <summary>The receiver owns a reference to the item and must release it. Null if the load failed.</summary>
    public ResItem? item = ri;

    /// <summary>The value passed with the request.</summary>
    public object? param = p;
}
