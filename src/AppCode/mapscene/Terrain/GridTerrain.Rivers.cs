using GameEngine.Utils;
using static GameEngine.SceneNS.PieceCache;

namespace GameEngine.SceneNS;

// Loads all river models before the map is shown, so that rivers don't pop in.
internal sealed partial class GridTerrain
{
    private static readonly int[] s_riverShapes = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15];

    private static readonly Vector3 s_middleOfSquare = new Vector3(1, 0, 1) * GridSceneDefine.GRID_SIZE / 2;

    private int _loadingRiverCount = s_riverShapes.Length + GridSceneDefine.river_links.Length;

    private void PrewarmRivers()
    {
        foreach (var shape in s_riverShapes)
            PrewarmRiver(UID_RANGE_RIVER + 10 * shape, shape);
        foreach (var link in GridSceneDefine.river_links)
            PrewarmRiver(LinkedRiverId(link), link);
    }

    private void PrewarmRiver(int cache_id, int shape) =>
        _pieces.Keep(_pieces.Load(cache_id, RiverAsset(shape), LayerType.LAYER_DEFAULT, () =>
        {
            _loadingRiverCount--;
            TellIfReady();
        }));

    private static int LinkedRiverId(int link) => UID_RANGE_RIVER_LINK + 1 + 10 * link;

    private static PieceAsset RiverAsset(int shape) => new(GridSceneDefine.MAIN_TYPE_RIVER, shape, "加载河道失败:{0}");
}
