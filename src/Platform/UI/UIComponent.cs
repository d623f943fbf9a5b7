namespace Platform;

/// <summary>Base of the components of screens; their objects have a rectangle for a transform.</summary>
public abstract class UIComponent : Component
{
    /// <summary>The object's rectangle, which it gets at first use.</summary>
    public UIRect UIRect => Transform is UIRect rect ? rect : SceneObject.AddComponent<UIRect>();

    /// <summary>Whether the component takes part in its screen now.</summary>
    public virtual bool IsActive() => IsActiveAndEnabled;

    /// <summary>Called after the layout has given the object's rectangle another size.</summary>
    protected internal virtual void OnRectChanged()
    {
    }
}
