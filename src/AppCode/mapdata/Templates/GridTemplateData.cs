using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>
/// A city or another group of buildings that is placed on the map as a unit. Positions are relative to the cell on which it is placed.
/// </summary>
public sealed partial class GridTemplateData
{
    /// <summary>Minimum size in a binary file, in bytes.</summary>
    internal const int WrittenSize = 49;

    private const int Seasons = 4;

    public int id;
    public string? desc;
    public GT_LogicData logic_data = new();
    public GT_EffectData effect_data = new();
    public GT_CharaData chara_data = new();

    /// <summary>Only stored in the editor's files.</summary>
    public string? write_md5_str;

    /// <summary>The objects of each season.</summary>
    public List<GT_BuildSubData>[] season_obj_lists = [[], [], [], []];

    /// <summary>The objects that are visible in all seasons.</summary>
    public List<GT_BuildSubData> other_list = [];

    /// <summary>The buildings, which are identified by their index in this list.</summary>
    public List<GT_BuildSubData> build_list = [];

    /// <summary>The buildings in the game's logic, by ID.</summary>
    public Dictionary<int, GT_LogicBuildData> logic_build_list = [];

    /// <summary>The areas of the ground that react to touches: X and Z of the center, then the size.</summary>
    public List<Vector4> floor_collider_list = [];

    /// <summary>Returns the position of a building; zero if the building isn't attached to an object.</summary>
    public Vector3 GetBuildOffset(int logic_id)
    {
        if (!logic_build_list.TryGetValue(logic_id, out var build) || build.build_bind_list is not [var first, ..])
            return Vector3.Zero;
        if (first.x < 0 || first.x >= build_list.Count)
            return Vector3.Zero;

        var bound = GridTemplateDataMgr.instance.GetBindData(logic_id)?.GetBindPos(first.y) ?? Vector3.Zero;
        return build_list[first.x].pos + bound;
    }

    internal static GridTemplateData CreateByFile(DataReader reader)
    {
        var read = new GridTemplateData { id = reader.ReadInt32(), desc = reader.ReadString() };
        read.logic_data.editor_range = reader.ReadInt32();
        read.effect_data.readFile(reader);
        read.chara_data.readFile(reader);
        for (var season = 0; season < Seasons; season++)
            read.season_obj_lists[season] = ReadObjects(reader);
        read.other_list = ReadObjects(reader);
        read.build_list = ReadObjects(reader);
        foreach (var build in reader.ReadList(8, GT_LogicBuildData.CreateByFile))
            read.logic_build_list[build.build_id] = build;
        read.floor_collider_list = reader.ReadList(16, static from => from.ReadVector4());
        return read;
    }

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(id);
        writer.WriteText(desc);
        writer.Write(logic_data.editor_range);
        effect_data.writeFile(writer);
        chara_data.writeFile(writer);
        foreach (var objects in season_obj_lists)
            WriteObjects(writer, objects);
        WriteObjects(writer, other_list);
        WriteObjects(writer, build_list);
        writer.WriteList(logic_build_list.Values, static (to, build) => build.writeFile(to));
        writer.WriteList(floor_collider_list, static (to, rectangle) => to.Write(rectangle));
    }

    private static List<GT_BuildSubData> ReadObjects(DataReader reader) =>
        reader.ReadList(GT_BuildSubData.WrittenSize, GT_BuildSubData.CreateByFile);

    private static void WriteObjects(BinaryWriter writer, List<GT_BuildSubData> objects) =>
        writer.WriteList(objects, static (to, item) => item.writeFile(to));
}
