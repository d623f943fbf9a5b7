namespace Platform;

/// <summary>An event of the screens. The same object goes from handler to handler, also by hand.</summary>
public class UiEvent
{
    /// <summary>Whether a handler has marked the event as used.</summary>
    public bool IsUsed { get; private set; }

    public void Use() => IsUsed = true;

    internal void Renew() => IsUsed = false;
}
