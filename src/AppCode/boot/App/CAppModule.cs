namespace Plugins.Base;

/// <summary>Base class of the modules that <see cref="AppBase"/> updates.</summary>
public abstract class CAppModule
{
    public virtual void Init()
    {
    }

    public virtual void Destroy()
    {
    }

    public virtual void Update()
    {
    }

    public virtual void FixedUpdate()
    {
    }

    public virtual void LateUpdate()
    {
    }
}
