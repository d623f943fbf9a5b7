namespace GameEngine.SceneNS;

/// <summary>Somebody who sees into the fog. The owner writes it on the main thread, the fog's worker reads it.</summary>
[LuaVisible]
public sealed class Revealer
{
    public bool isActive;
    public FOW_LOSChecks los;
    public Vector3 pos;

    /// <summary>The radius of certain sight, in world units.</summary>
    public float inner;

    /// <summary>The radius of all sight.</summary>
    public float outer;

    /// <summary>What was seen when it was last worked out; without it, it is worked out anew.</summary>
    public bool[]? cachedBuffer;
    public int cachedSize;
    public int cachedX;
    public int cachedY;
}
