using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Copies maps from their XML files.
public sealed partial class GridSceneDataMgr
{
    /// <summary>Saves the terrain, states and cities of a map under another ID, and opens the copy.</summary>
    /// <param name="delta_size">The number of cells to add on each side, a multiple of 10. Everything on
    /// the map moves by the same distance.</param>
    public void CloneData(int target_id, int clone_map_id, int delta_size)
    {
        if (LoadXmlRoot(clone_map_id, RenderPart) is not { } ground || LoadXmlRoot(clone_map_id, LogicPart) is not { } states
            || !CheckCopySize(clone_map_id, target_id, GridSceneData.ReadSize(ground), delta_size))
        {
            return;
        }

        GridSceneData.editor_use = true;
        Release();
        ImportPart(ground, clone_map_id, RenderPart, delta_size);
        ImportPart(states, clone_map_id, LogicPart, delta_size);
        map_id = target_id;
        SaveXMLData(new_ver_time: false);
        SaveFullData();
    }

    /// <summary>Loads a part of another map into the open map.</summary>
    /// <param name="delta_size">The number of cells to add on each side. States and resource points require that the enlarged map is
    /// already open.</param>
    public void CloneSubData(int clone_map_id, int data_type, int delta_size)
    {
        if (LoadXmlRoot(clone_map_id, data_type) is not { } root)
            return;

        var size = data_type == RenderPart ? GridSceneData.ReadSize(root) : (_map?.scene_size ?? 0) - 2L * delta_size;
        if (CheckCopySize(clone_map_id, map_id, size, delta_size))
            ImportPart(root, clone_map_id, data_type, delta_size);
    }

    /// <param name="factor">Only 1 is supported. Squares contain the transitions between terrain types, so they can't be scaled.</param>
    public void DoubleSizeData(int target_id, int clone_map_id, float factor)
    {
        if (CheckScaleFactor(clone_map_id, factor))
            CloneData(target_id, clone_map_id, 0);
    }

    public void DoubleSizeSubData(int clone_map_id, int data_type, float factor)
    {
        if (CheckScaleFactor(clone_map_id, factor))
            CloneSubData(clone_map_id, data_type, 0);
    }

    private static bool CheckScaleFactor(int mapId, float factor)
    {
        if (factor != 1)
            GameLogger.Error("Map {0} can't be scaled; CloneData makes a copy with more cells on each side", mapId);
        return factor == 1;
    }

    /// <param name="sourceSize">Width and height of the original map, in cells.</param>
    private static bool CheckCopySize(int sourceId, int targetId, long sourceSize, int margin)
    {
        const int MaxSize = GridSceneDefine.RENDER_ID_TRANS, Step = GridSceneDefine.obj_update_rc;
        if (margin == 0
            || (margin > 0 && margin % Step == 0 && targetId != sourceId && sourceSize > 0 && sourceSize + 2L * margin <= MaxSize))
            return true;

        GameLogger.Error(
            "Map {0} can't be copied to map {2} with {1} new cells on each side. This requires a multiple of {3}, another map, and a width of at most {4} cells",
            sourceId, margin, targetId, Step, MaxSize);
        return false;
    }

    private void ImportPart(XmlElement root, int mapId, int part, int margin)
    {
        ReadPart(root, mapId, part, margin);
        GameLogger.Warning("{0} Data end", part);
    }
}
