using GameEngine.GameData;

namespace Artwork.Maps;

/// <summary>What the zoom into a city shows: the city as it stands on the map.</summary>
internal static class CityZoom
{
    /// <summary>The first kind of battles; their variant is the city's size.</summary>
    private const int Visit = 1_300_000_100;

    public static GridScaleItemDataMgr Make()
    {
        var zoom = new GridScaleItemDataMgr();
        zoom.SetCtrlData(NewWay(), NewWay());
        for (var level = 1; level <= Cities.Levels; level++)
        {
            zoom.CreateItemInfo(Visit + level);
            zoom.GetItemInfo(Visit + level)!.sub_item_list.Add(Body(level));
        }

        return zoom;
    }

    private static ScaleSubItem Body(int level)
    {
        var item = new ScaleSubItem();
        item.CreateDefault(level * 100 + CityDetails.Body);
        return item;
    }

    /// <summary>A calm way in and out; the city is four times as large in the end.</summary>
    private static GridScaleCtrlData NewWay()
    {
        var calm = new Curve(new CurveKey(0, 0), new CurveKey(1, 1));
        return new GridScaleCtrlData
        {
            scene_scale = 4,
            army_scale = 0.5f,
            camera_dist = 44,
            lerp_finish_dist = 7,
            battle_area_size = 20,
            effect_dist = 25,
            army_dist = 10,
            lock_speed = 22,
            lock_curve = calm,
            scale_speed = 18,
            scale_curve = calm,
            back_speed = 22,
            back_curve = calm,
        };
    }
}
