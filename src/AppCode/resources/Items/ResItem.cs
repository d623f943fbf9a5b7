using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// A loaded resource, shared by counting references. A reference on an item is one on all that it depends on too.
/// </summary>
[LuaVisible]
public sealed partial class ResItem(bool permanentHold = false)
{
    private ResItem[]? _dependedResItems;
    private BaseContent? _content;

    public int refCount { get; private set; }

    /// <summary>Those who get the item next: it stays for them, whatever the callers before them do with it.</summary>
    internal int waitingCallers { get; set; }

    /// <summary>Whether nobody holds the item or waits for it.</summary>
    internal bool isUnused => refCount < 1 && waitingCallers == 0;

    /// <summary>Real seconds since start at the last load or request.</summary>
    public float requestTime { get; private set; }

    /// <summary>Whether the item stays cached without references.</summary>
    public bool permanentHold { get; set; } = permanentHold;

    public BaseContent? content => _content;

    /// <summary>What the loader has delivered; none once it is closed.</summary>
    public EngineObject? basicRes
    {
        get
        {
            var loaded = _content?.GetBasicRes();
            return loaded == null ? null : loaded;
        }
    }

    /// <summary>What users want of the item: as a rule its main asset.</summary>
    public EngineObject? res => _content?.GetObj();

    public RIContentType GetContentType() => _content?.contentType ?? RIContentType.RICT_UNDEFINE;

    public void AddRef()
    {
        refCount++;
        foreach (var item in _dependedResItems ?? [])
            item.AddRef();
    }

    public void ReleaseRef()
    {
        refCount--;
        foreach (var item in _dependedResItems ?? [])
            item.ReleaseRef();
    }

    public void AddRefSelf() => refCount++;

    public void ReleaseRefSelf() => refCount--;

    /// <summary>Adds a reference and counts as a new request.</summary>
    public void RequestUse()
    {
        refCount++;
        requestTime = TimeHelper.curRealtime;
        foreach (var item in _dependedResItems ?? [])
            item.RequestUse();
    }

    public void UpdateRequestTime()
    {
        requestTime = TimeHelper.curRealtime;
        foreach (var item in _dependedResItems ?? [])
            item.UpdateRequestTime();
    }

    /// <summary>Adds a reference to each item, which lasts until this one is destroyed.</summary>
    /// <exception cref="ArgumentException">One of them depends on this one: a reference would go round for ever.</exception>
    public void SetDependedResItems(ResItem[]? items)
    {
        if (HasAmong(items))
            throw new ArgumentException("A resource can't depend on itself.", nameof(items));

        _dependedResItems = items;
        foreach (var item in items ?? [])
            item.AddRef();
    }

    /// <summary>Gives back what was loaded, once: a script may delete its item twice.</summary>
    public void Destroy()
    {
        var others = _dependedResItems;
        _dependedResItems = null;
        foreach (var item in others ?? [])
            item.ReleaseRef();

        _content?.Destroy();
        _content = null;

        // Whoever waits for the content would wait for ever.
        if (_onResSetted != null)
            ContentSetFinished(false);
    }

    private bool HasAmong(ResItem[]? items) =>
        items != null && Array.Exists(items, item => item == this || HasAmong(item._dependedResItems));
}
