using GameEngine.GameData;

namespace Artwork.Maps;

/// <summary>What the zoom into a city shows: the city as it stands on the map, and people who come out into its streets.</summary>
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
            zoom.GetItemInfo(Visit + level)!.sub_item_list.AddRange([Part(level, CityDetails.Body), People(level)]);
        }

        return zoom;
    }

    private static ScaleSubItem Part(int level, int part)
    {
        var item = new ScaleSubItem();
        item.CreateDefault(level * 100 + part);
        return item;
    }

    /// <summary>They grow while the view comes near.</summary>
    private static ScaleSubItem People(int level)
    {
        var people = Part(level, CityDetails.People);
        people.SetLerpInfo(LerpInfo.Scale, 0, 0.01f, 0, 0);
        people.SetLerpInfo(LerpInfo.Scale, 30, 0.01f, 0, 0);
        people.SetLerpInfo(LerpInfo.Scale, 90, 1, 0, 0);
        return people;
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
