namespace GameEngine.ResNS;

/// <summary>Base class for what a <see cref="ResItem"/> holds, such as a bundle or its main asset.</summary>
public abstract class BaseContent(RIContentType contentType)
{
    protected EngineObject? _basicRes;

    public RIContentType contentType { get; } = contentType;

    /// <summary>Takes ownership of a loaded object. Calls back once, immediately or in a later frame.</summary>
    public abstract void BasicResSet(string resPath, EngineObject? basicRes, BasicResSetFinished brsCallback);

    /// <summary>The object that the item's users receive.</summary>
    public virtual EngineObject? GetObj() => _basicRes;

    public EngineObject? GetBasicRes() => _basicRes;

    /// <summary>Releases everything that the content holds.</summary>
    public virtual void Destroy() => _basicRes = null;

    /// <summary>Called before the item's next content takes over the loaded object.</summary>
    public virtual void UpdateStop()
    {
    }

    protected static void DestroyUObj(EngineObject? uobj)
    {
        if (uobj != null)
            uobj.DestroyNow();
    }

    /// <param name="result">Whether the content can be used.</param>
    public delegate void BasicResSetFinished(bool result);
}
