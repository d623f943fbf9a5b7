namespace GameEngine.SceneNS;

internal static class CellList
{
    /// <summary>The cells of RC indices.</summary>
    public static Vector2i[] ToCells(this int[] indices) => Array.ConvertAll(indices, static index =>
    {
        GridSceneDefine.GetRC(index, out var row, out var col);
        return new Vector2i(row, col);
    });
}
