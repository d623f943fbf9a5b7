namespace GameEngine.SceneNS;

internal static class CellIndexExtensions
{
    /// <summary>Converts RC indices to rows (x) and columns (y).</summary>
    public static Vector2i[] ToCells(this int[] indices) => Array.ConvertAll(indices, GridSceneDefine.GetRC);
}
