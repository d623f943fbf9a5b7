namespace GameEngine.ResNS;

/// <summary>What a request's caller gets.</summary>
[LuaVisible]
public sealed class LoadResult(ResItem? ri, object? p = null)
{
    /// <summary>With one reference for the caller; none when the load failed.</summary>
    public ResItem? item = ri;

    /// <summary>The caller's own value.</summary>
    public object? param = p;
}
