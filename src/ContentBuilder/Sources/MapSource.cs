using Artwork.Maps;
using GameEngine.GameData;
using GameEngine.SceneNS;

namespace ContentBuilder;

/// <summary>
/// A file "Name.map" holds the plan of a world map. It becomes the bundles that the game reads for it: "Name_Render", "Name_Logic",
/// "Name_Res", and those for templates and for the zoom into cities.
/// </summary>
internal static class MapSource
{
    private static readonly string[] s_parts = ["Render", "Logic", "Res"];

    /// <summary>The game's map data shares tables, so one map is made at a time.</summary>
    private static readonly Lock s_making = new();

    public static IEnumerable<PackageFile> Read(string place, string source)
    {
        var map = new Lazy<GridSceneData>(() => Make(source));
        for (var part = 0; part < s_parts.Length; part++)
        {
            var type = part;
            yield return Pack(place, source, s_parts[part], () => map.Value.WriteFullData(type));
        }

        yield return Pack(place, source, "Template", static () => new GridTemplateDataMgr().WriteFullData());
        yield return Pack(place, source, "ScaleItem", WriteZoom);
    }

    private static PackageFile Pack(string place, string source, string part, Func<byte[]> write)
    {
        var name = $"{Path.GetFileNameWithoutExtension(place)}_{part}";
        var path = Path.Combine(Path.GetDirectoryName(place)!, name + BundleWriter.Extension);
        return new PackageFile(path, source, Stamps.OfFiles(source), () => BundleWriter.Write(path, [(name + ".bytes", write())]));
    }

    private static GridSceneData Make(string source)
    {
        var plan = MapPlan.Read(source);
        lock (s_making)
            return WorldMap.Make(plan);
    }

    private static byte[] WriteZoom()
    {
        var zoom = new GridScaleItemDataMgr();
        zoom.SetCtrlData(NewZoom(), NewZoom());
        return zoom.WriteFullData();
    }

    /// <summary>A calm way in and out.</summary>
    private static GridScaleCtrlData NewZoom()
    {
        var calm = new Curve(new CurveKey(0, 0), new CurveKey(1, 1));
        return new GridScaleCtrlData
        {
            scene_scale = 40,
            army_scale = 0.5f,
            camera_dist = 60,
            lerp_finish_dist = 10,
            battle_area_size = 70,
            effect_dist = 25,
            army_dist = 10,
            lock_speed = 10,
            lock_curve = calm,
            scale_speed = 15,
            scale_curve = calm,
            back_speed = 15,
            back_curve = calm,
        };
    }
}
