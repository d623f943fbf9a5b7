namespace Platform;

/// <summary>Base class of UI components. Their objects have a <see cref="UIRect"/> as their transform.</summary>
public abstract class UIComponent : Component
{
    /// <summary>The object's rectangle. Added on first use if the object has none.</summary>
    public UIRect UIRect => Transform is UIRect rect ? rect : SceneObject.AddComponent<UIRect>();

    /// <summary>Whether the component is enabled and can work. Derived classes may add conditions.</summary>
    public virtual bool IsActive() => IsActiveAndEnabled;

    /// <summary>Called after the layout has changed the size of the object's rectangle.</summary>
    protected internal virtual void OnRectChanged()
    {
    }
}
