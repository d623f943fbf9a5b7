namespace GameEngine.SceneNS;

/// <summary>Somebody who sees into the fog.</summary>
public sealed class Revealer
{
    public bool isActive;
    public FOW_LOSChecks los;
    public Vector3 pos;
    public float inner;
    public float outer;
    public bool[]? cachedBuffer;
    public int cachedSize;
    public int cachedX;
    public int cachedY;
}
