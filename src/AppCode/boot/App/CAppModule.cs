namespace Plugins.Base;

/// <summary>A part of the app that isn't a component.</summary>
public abstract class CAppModule
{
    public virtual void Init()
    {
    }

    public virtual void Destroy()
    {
    }

    /// <summary>Called every frame.</summary>
    public virtual void Update()
    {
    }

    /// <summary>Called for every fixed time step.</summary>
    public virtual void FixedUpdate()
    {
    }

    /// <summary>Called after all updates of the frame.</summary>
    public virtual void LateUpdate()
    {
    }
}
