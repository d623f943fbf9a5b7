namespace GameEngine.ResNS;

/// <summary>Holds what an item keeps of its loaded object.</summary>
public abstract class BaseContent(RIContentType contentType)
{
    protected EngineObject? _basicRes;

    /// <param name="result">Whether the content can be used.</param>
    public delegate void BasicResSetFinished(bool result);

    public RIContentType contentType { get; } = contentType;

    /// <summary>Takes over a loaded object and calls back once, now or in a later frame.</summary>
    public abstract void BasicResSet(string resPath, EngineObject? basicRes, BasicResSetFinished brsCallback);

    /// <summary>What users of the item get.</summary>
    public virtual EngineObject? GetObj() => _basicRes;

    public EngineObject? GetBasicRes() => _basicRes;

    /// <summary>Gives back all that the content holds.</summary>
    public virtual void Destroy() => _basicRes = null;

    /// <summary>Told before a richer content takes over the loaded object.</summary>
    public virtual void UpdateStop()
    {
    }

    protected static void DestroyUObj(EngineObject? uobj)
    {
        if (uobj != null)
            uobj.DestroyNow();
    }
}
