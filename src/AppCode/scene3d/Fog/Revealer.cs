namespace GameEngine.SceneNS;

/// <summary>Somebody who sees into the fog.</summary>
public sealed class Revealer
{
    public bool isActive;
    public FOW_LOSChecks los = FOW_LOSChecks.EveryUpdate;
    public Vector3 pos;
    public float inner;
    public float outer;
    public bool[]? cachedBuffer;
}
