namespace GameEngine.SceneNS;

internal static class CellList
{
    /// <summary>The cells of RC indices.</summary>
    public static Vector2i[] ToCells(this int[] indices) => Array.ConvertAll(indices, GridSceneDefine.GetRC);
}
