namespace Platform;

/// <summary>Base class of textures, materials, meshes, fonts and other resources, whether loaded from bundles or created in code.</summary>
public abstract class Asset : EngineObject
{
    private protected sealed override void OnDestroying()
    {
        try
        {
            OnDestroyed();
        }
        catch (Exception exception)
        {
            GameConsole.LogException(exception);
        }
    }

    /// <summary>Releases memory and GPU resources.</summary>
    protected virtual void OnDestroyed()
    {
    }
}
