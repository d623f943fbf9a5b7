using System.Xml;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

/// <summary>A small map with objects of all types.</summary>
internal static class SampleMap
{
    public const int Size = 200;

    public static GridSceneData Make()
    {
        GridSceneData.editor_use = false;
        var map = new GridSceneData { scene_id = 5, render_random = 77, version_str = "05040302" };
        map.InitDefault(Size);
        map.camera_data.fix_bound = new Vector4(1, 2, 3, 4);
        map.rc_render_default_arr[21] = 4;
        map.rc_fullstate_default_arr[0] = 0x21;
        map.fullstate_order_dic = new() { [0x21] = 3, [0x22] = 4 };
        map.SetRenderData(3, 4, GridLayerData.CreateByUZipCode(15 | 70 << 8));
        map.SetRenderData(199, 199, GridLayerData.CreateByUZipCode(47));
        map.grid_fullstate_dic[3000 + 2] = 0x22;
        map.grid_rcobj_dic[3] = [new() { path_type = 1, sub_type = 6, pos = new Vector3(130, 1, 12) }, new() { path_type = 2, sub_type = 1 }];
        map.grid_rcdetail_dic[0] = [new() { rc_index = 3001, detail_type = 4, scale_fix = 90, rot_fix = -30, x_delta = 150, y_delta = -50 }];
        map.grid_rcroad_dic[0] = new() { [3] = GridSceneData.GetRoadByZipCode("0_12"), [3003] = GridSceneData.GetRoadByZipCode("0_12") };
        map.r_limit_arr = [.. Enumerable.Repeat(new Vector2i(0, 19), 20)];
        map.c_limit_arr = [.. Enumerable.Repeat(new Vector2i(-1, 20), 20)];
        map.grid_rcedge_dic = [0, 1, 3000];
        map.grid_rcriver_dic[0] = new() { [9] = new() { sub_type = 7, level_type = 1, link_type = 208, link_main = true } };
        map.grid_rccliff_dic[0] = new() { [6] = new() { sub_type = 51, level = 2, rand_id = 3 } };
        map.grid_rc_npccity_dic[3001] = new() { [10 * 3000 + 11] = 40 };
        map.grid_res_dic[2] = new() { [3001] = new(0, 2), [3002] = new(12, 3), [3005] = new(0, 2) };
        map.grid_build_dic[77] = new(1, 2, 3, 4, "Gate", 5, 6);
        return map;
    }

    public static GridSceneData Reread(GridSceneData map, params ReadOnlySpan<int> parts)
    {
        var read = new GridSceneData();
        foreach (var part in parts)
            Assert.True(read.ReadFullData(part, "map", map.WriteFullData(part)));
        return read;
    }

    /// <summary>Reads a part from XML whose root element is "Data". This also fills the tables that only the map editor uses.</summary>
    /// <param name="delta">The number of new cells on each side.</param>
    public static void ReadXml(GridSceneData map, int part, string xml, int delta = 0)
    {
        var document = new XmlDocument();
        document.LoadXml(xml);
        if (delta > 0)
            map.readFromXML_DeltaSize(document.DocumentElement!, part, delta);
        else
            map.readFromXML(document.DocumentElement!, part);
    }

    public static string WriteXml(GridSceneData map, int part, bool isNewVersion = false)
    {
        var document = new XmlDocument();
        document.AppendChild(document.CreateElement("Data"));
        map.writeToXML(document.DocumentElement!, part, isNewVersion);
        return document.OuterXml;
    }
}
