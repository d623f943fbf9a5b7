namespace Platform;

/// <summary>Data of a UI event. All handlers receive the same object, and may pass it on to others.</summary>
public class UIEvent
{
    public bool IsUsed { get; private set; }

    public void Use() => IsUsed = true;

    internal void Reset() => IsUsed = false;
}
