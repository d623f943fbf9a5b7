using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>
/// A city or another group of buildings that the map places as one. Positions count from the cell that it stands on.
/// </summary>
public sealed partial class GridTemplateData
{
    /// <summary>Bytes in a file, at least.</summary>
    internal const int WrittenSize = 49;

    private const int Seasons = 4;

    public int id;
    public string? desc;
    public GT_LogicData logic_data = new();
    public GT_EffectData effect_data = new();
    public GT_CharaData chara_data = new();

    /// <summary>Carried by the editor's files.</summary>
    public string? write_md5_str;

    /// <summary>What stands there in each season.</summary>
    public List<GT_BuildSubData>[] season_obj_lists = [[], [], [], []];

    /// <summary>What stands there all year.</summary>
    public List<GT_BuildSubData> other_list = [];

    /// <summary>The buildings, known by their places in this list.</summary>
    public List<GT_BuildSubData> build_list = [];

    /// <summary>The buildings as the rules know them, by their id.</summary>
    public Dictionary<int, GT_LogicBuildData> logic_build_list = [];

    /// <summary>Where the ground takes touches: centre X and Z, then sizes.</summary>
    public List<Vector4> floor_collider_list = [];

    /// <summary>Where the building with an id stands; zero when it has no place.</summary>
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
