using GameEngine.GameData;

namespace GameEngine.SceneNS;

// Reads and writes the binary file of the visible part: terrain, objects, roads, shores, cliffs and the border.
public sealed partial class GridSceneData
{
    private const int FirstVersionWithCliffs = 3;

    private void ReadRenderPart(DataReader reader, int version)
    {
        scene_id = reader.ReadInt32();
        reader.ReadInt32();     // the width, which equals the height
        SetSize(reader.ReadInt32());
        render_random = reader.ReadInt32();
        camera_data = GridSceneCameraData.CreateByFile(reader);

        rc_render_default_arr = ReadBlockDefaults(reader, RenderBlocksPerSide);
        ReadGround(reader);
        grid_rcobj_dic = ReadBlockLists(reader, GridObjData.SerializedByteCount, GridObjData.CreateByFile);
        grid_rcdetail_dic = ReadBlockLists(reader, GridDetailData.SerializedByteCount, GridDetailData.CreateByFile);
        grid_rcroad_dic = ReadCells(reader, GridRoadData.SerializedByteCount, GridRoadData.CreateByFile);
        ReadBorder(reader);
        grid_rcriver_dic = ReadCells(reader, GridRiverData.SerializedByteCount, GridRiverData.CreateByFile);
        if (version >= FirstVersionWithCliffs)
            grid_rccliff_dic = ReadCells(reader, GridCliffData.SerializedByteCount, GridCliffData.CreateByFile);
        set_all_start_list();
    }

    private void WriteRenderPart(BinaryWriter writer)
    {
        writer.Write(scene_id);
        writer.Write(scene_size);
        writer.Write(scene_size);
        writer.Write(render_random);
        camera_data.writeFile(writer);

        WriteBlockDefaults(writer, rc_render_default_arr);
        WriteGround(writer);
        WriteBlockLists(writer, GetSortedObjects(), static (to, item) => item.writeFile(to));
        WriteBlockLists(writer, grid_rcdetail_dic, static (to, item) => item.writeFile(to));
        WriteCells(writer, grid_rcroad_dic, static (to, item) => item.writeFile(to));
        WriteBorder(writer);
        WriteCells(writer, grid_rcriver_dic, static (to, item) => item.writeFile(to));
        WriteCells(writer, grid_rccliff_dic, static (to, item) => item.writeFile(to));
    }

    /// <summary>Sorts the objects by ID, like in the XML file.</summary>
    private Dictionary<int, List<GridObjData>> GetSortedObjects() =>
        grid_rcobj_dic.ToDictionary(static block => block.Key, static block => block.Value.OrderBy(static item => item.obj_uid).ToList());

    private void ReadGround(DataReader reader)
    {
        grid_render_dic = new SparseGrid<int>();
        for (var left = reader.ReadCount(RcIndexByteCount + GridLayerData.SerializedByteCount); left > 0; left--)
        {
            var index = reader.ReadInt32();
            grid_render_dic[index] = GridLayerData.CreateByFile(reader).InstanceIndex;
        }
    }

    private void WriteGround(BinaryWriter writer)
    {
        writer.Write(grid_render_dic.Count);
        foreach (var (index, layer) in grid_render_dic)
        {
            writer.Write(index);
            GridLayerData.FromIndex(layer).writeFile(writer);
        }
    }

    private void ReadBorder(DataReader reader)
    {
        var limits = reader.ReadList(16, static from => (
            Row: new Vector2i(from.ReadInt32(), from.ReadInt32()), Col: new Vector2i(from.ReadInt32(), from.ReadInt32())));
        r_limit_arr = limits.Count > 0 ? [.. limits.Select(static limit => limit.Row)] : null;
        c_limit_arr = limits.Count > 0 ? [.. limits.Select(static limit => limit.Col)] : null;
        grid_rcedge_dic = [.. reader.ReadList(RcIndexByteCount, static from => from.ReadInt32())];
    }

    private void WriteBorder(BinaryWriter writer)
    {
        var limits = r_limit_arr == null || c_limit_arr == null ? 0 : r_limit_arr.Length;
        writer.Write(limits);
        for (var i = 0; i < limits; i++)
        {
            writer.Write(r_limit_arr![i].x);
            writer.Write(r_limit_arr[i].y);
            writer.Write(c_limit_arr![i].x);
            writer.Write(c_limit_arr[i].y);
        }

        writer.WriteList(grid_rcedge_dic, static (to, key) => to.Write(key));
    }
}
