namespace Plugins.Base;

/// <summary>A part of the app that is no component.</summary>
public abstract class CAppModule
{
    public virtual void Init()
    {
    }

    public virtual void Destroy()
    {
    }

    /// <summary>Called once a frame.</summary>
    public virtual void Update()
    {
    }

    /// <summary>Called at every step of fixed length.</summary>
    public virtual void FixedUpdate()
    {
    }

    /// <summary>Called after all steps of the frame.</summary>
    public virtual void LateUpdate()
    {
    }
}
