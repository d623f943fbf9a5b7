using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Copies maps, which are read from their XML files.
public sealed partial class GridSceneDataMgr
{
    /// <summary>Saves the terrain, states and cities of a map under another ID, and opens the copy.</summary>
    /// <param name="delta_size">The number of cells to add on each side, a multiple of 10. Everything on
    /// the map moves by the same distance.</param>
    public void CloneData(int target_id, int clone_map_id, int delta_size)
    {
        if (LoadRoot(clone_map_id, RenderPart) is not { } ground || LoadRoot(clone_map_id, LogicPart) is not { } states
            || !CanGrow(clone_map_id, target_id, GridSceneData.ReadSize(ground), delta_size))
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
        if (LoadRoot(clone_map_id, data_type) is not { } root)
            return;

        var size = data_type == RenderPart ? GridSceneData.ReadSize(root) : (_map?.scene_size ?? 0) - 2L * delta_size;
        if (CanGrow(clone_map_id, map_id, size, delta_size))
            ImportPart(root, clone_map_id, data_type, delta_size);
    }

    /// <param name="factor">Only 1 is supported. Squares contain the transitions between terrain types, so they can't be scaled.</param>
    public void DoubleSizeData(int target_id, int clone_map_id, float factor)
    {
        if (KeepsSize(clone_map_id, factor))
            CloneData(target_id, clone_map_id, 0);
    }

    public void DoubleSizeSubData(int clone_map_id, int data_type, float factor)
    {
        if (KeepsSize(clone_map_id, factor))
            CloneSubData(clone_map_id, data_type, 0);
    }

    private static bool KeepsSize(int id, float factor)
    {
        if (factor != 1)
            GameLogger.Error("Map {0} can't be scaled; CloneData makes a copy with more cells on each side", id);
        return factor == 1;
    }

    /// <param name="size">Width and height of the original map, in cells.</param>
    private static bool CanGrow(int id, int target_id, long size, int delta)
    {
        const int MaxSize = GridSceneDefine.RENDER_ID_TRANS, Step = GridSceneDefine.obj_update_rc;
        if (delta == 0 || (delta > 0 && delta % Step == 0 && target_id != id && size > 0 && size + 2L * delta <= MaxSize))
            return true;

        GameLogger.Error(
            "Map {0} can't be copied to map {2} with {1} new cells on each side. This requires a multiple of {3}, another map, and a width of at most {4} cells",
            id, delta, target_id, Step, MaxSize);
        return false;
    }

    private void ImportPart(XmlElement root, int id, int data_type, int delta)
    {
        ReadPart(root, id, data_type, delta);
        GameLogger.Warning("{0} Data end", data_type);
    }
}
