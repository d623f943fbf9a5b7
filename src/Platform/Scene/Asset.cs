namespace Platform;

/// <summary>Base of what bundles hold and code makes: textures, materials, meshes, fonts and the like.</summary>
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
            GameConsole.Exception(exception);
        }
    }

    /// <summary>Gives back memory and graphics objects.</summary>
    protected virtual void OnDestroyed()
    {
    }
}
