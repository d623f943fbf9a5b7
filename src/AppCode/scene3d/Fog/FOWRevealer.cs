namespace GameEngine.SceneNS;

/// <summary>Lets its object see into the fog.</summary>
[LuaVisible]
public sealed class FOWRevealer : Component
{
    /// <summary>The radius of certain sight, and of all sight.</summary>
    public Vector2 range = new(20, 35);
    public FOW_LOSChecks lineOfSightCheck = FOW_LOSChecks.EveryUpdate;
    public bool isActive = true;

    public void Rebuild()
    {
    }
}
