using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Copies of maps from the editor's files. They keep their size: nothing tells how to fill a larger map.</summary>
public sealed partial class GridSceneDataMgr
{
    /// <summary>Saves ground, states and cities of a map under another id, and opens the copy.</summary>
    /// <param name="delta_size">Cells that it gains on each side; only 0 works.</param>
    public void CloneData(int target_id, int clone_map_id, int delta_size)
    {
        if (KeepsSize(clone_map_id, delta_size == 0))
            Copy(target_id, clone_map_id);
    }

    /// <param name="factor">How much larger it gets; only 1 works.</param>
    public void DoubleSizeData(int target_id, int clone_map_id, float factor)
    {
        if (KeepsSize(clone_map_id, factor == 1))
            Copy(target_id, clone_map_id);
    }

    /// <summary>Reads a part of another map into the open one.</summary>
    public void CloneSubData(int clone_map_id, int data_type, int delta_size)
    {
        if (KeepsSize(clone_map_id, delta_size == 0) && LoadRoot(clone_map_id, data_type) is { } root)
            TakePart(root, clone_map_id, data_type);
    }

    public void DoubleSizeSubData(int clone_map_id, int data_type, float factor)
    {
        if (KeepsSize(clone_map_id, factor == 1))
            CloneSubData(clone_map_id, data_type, 0);
    }

    private static bool KeepsSize(int id, bool isSameSize)
    {
        if (!isSameSize)
            GameLogger.Error("Map {0} can't be copied in another size", id);
        return isSameSize;
    }

    private void Copy(int target_id, int id)
    {
        if (LoadRoot(id, 0) is not { } ground || LoadRoot(id, 1) is not { } states)
            return;

        GridSceneData.editor_use = true;
        Release();
        TakePart(ground, id, 0);
        TakePart(states, id, 1);
        map_id = target_id;
        SaveXMLData(new_ver_time: false);
        SaveFullData();
    }

    private void TakePart(XmlElement root, int id, int data_type)
    {
        ReadPart(root, id, data_type);
        GameLogger.Warning("{0} Data end", data_type);
    }
}
