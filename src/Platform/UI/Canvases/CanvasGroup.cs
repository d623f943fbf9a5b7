namespace Platform;

/// <summary>Controls the transparency and the pointer events of its object and all descendants.</summary>
public sealed class CanvasGroup : UIComponent
{
    [Saved]
    public float Alpha
    {
        get;
        set
        {
            if (TrySetField(ref field, value))
                MarkTreeChanged();
        }
    }
        = 1;

    /// <summary>Whether the controls on the object and its descendants can be used.</summary>
    [Saved]
    public bool Interactable
    {
        get;
        set
        {
            if (TrySetField(ref field, value) && IsRunning)
                NotifyControls();
        }
    }
        = true;

    /// <summary>Whether the pointer can hit the graphics on the object and its descendants.</summary>
    [Saved]
    public bool BlocksRaycasts { get; set; } = true;

    /// <summary>Whether groups on parent objects have no effect here.</summary>
    [Saved]
    public bool IgnoreParentGroups
    {
        get;
        set
        {
            if (!TrySetField(ref field, value) || !IsRunning)
                return;

            UISystem.MarkTreeChanged(Transform);
            NotifyControls();
        }
    }

    protected internal override void OnEnabled() => OnEnabledChanged();

    protected internal override void OnDisabled() => OnEnabledChanged();

    private void OnEnabledChanged()
    {
        UISystem.MarkTreeChanged(Transform);

        // Any other group has no effect on controls, so enabling or disabling it changes nothing for them.
        if (!Interactable || IgnoreParentGroups)
            NotifyControls();
    }

    private void NotifyControls()
    {
        var controls = new List<Selectable>();
        SceneObject.GetAllInChildren(controls);
        foreach (var control in controls)
            control.OnGroupChanged();
    }

    private void MarkTreeChanged()
    {
        if (IsRunning)
            UISystem.MarkTreeChanged(Transform);
    }
}
