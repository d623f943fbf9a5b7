namespace Platform;

/// <summary>Fades and blocks everything on its object and below it.</summary>
public sealed class CanvasGroup : UIComponent
{
    [Saved]
    public float Alpha
    {
        get;
        set
        {
            if (TrySet(ref field, value))
                MarkChanged();
        }
    }
        = 1;

    /// <summary>Whether the controls below can be used.</summary>
    [Saved]
    public bool Interactable
    {
        get;
        set
        {
            if (TrySet(ref field, value) && IsRunning)
                TellControls();
        }
    }
        = true;

    /// <summary>Whether the pointer hits anything below.</summary>
    [Saved]
    public bool BlocksRaycasts { get; set; } = true;

    /// <summary>Whether groups further out have no effect here.</summary>
    [Saved]
    public bool IgnoreParentGroups
    {
        get;
        set
        {
            if (!TrySet(ref field, value) || !IsRunning)
                return;

            UiSystem.MarkTreeChanged(Transform);
            TellControls();
        }
    }

    protected internal override void OnEnabled() => OnSwitched();

    protected internal override void OnDisabled() => OnSwitched();

    private void OnSwitched()
    {
        UiSystem.MarkTreeChanged(Transform);

        // Other groups change nothing for them.
        if (!Interactable || IgnoreParentGroups)
            TellControls();
    }

    private void TellControls()
    {
        var controls = new List<Selectable>();
        SceneObject.GetAllInChildren(controls);
        foreach (var control in controls)
            control.OnGroupChanged();
    }

    private void MarkChanged()
    {
        if (IsRunning)
            UiSystem.MarkTreeChanged(Transform);
    }
}
