namespace GameEngine.SceneNS;

/// <summary>
/// Clears the fog around a position. The main thread sets the position and the radii; the fog's worker thread reads them and fills the
/// cache.
/// </summary>
[LuaVisible]
public sealed class Revealer
{
    public bool isActive;
    public FOW_LOSChecks los;
    public Vector3 pos;

    /// <summary>The radius that is always revealed, in world units.</summary>
    public float inner;

    /// <summary>The maximum radius, in world units.</summary>
    public float outer;

    /// <summary>The cached result of the line-of-sight check. Set it to null to repeat the check.</summary>
    public bool[]? cachedBuffer;

    // The side length and the first column and row of the cached square, in texels.
    public int cachedSize;
    public int cachedX;
    public int cachedY;
}
