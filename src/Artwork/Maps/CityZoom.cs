using GameEngine.GameData;

namespace Artwork.Maps;

/// <summary>The data for the zoom into a city, which shows the same city as the map.</summary>
internal static class CityZoom
{
    /// <summary>The id of a zoom is this number plus the size of the city.</summary>
    private const int BaseId = 1_300_000_100;

    public static GridScaleItemDataMgr Create()
    {
        var zoom = new GridScaleItemDataMgr();
        zoom.SetCtrlData(CreateZoomSettings(), CreateZoomSettings());
        for (var level = 1; level <= Cities.LevelCount; level++)
        {
            zoom.CreateItemInfo(BaseId + level);
            zoom.GetItemInfo(BaseId + level)!.sub_item_list.Add(CreateCityItem(level));
        }

        return zoom;
    }

    private static ScaleSubItem CreateCityItem(int level)
    {
        var item = new ScaleSubItem();
        item.CreateDefault(level * 100 + CityDetails.CityModelId);
        return item;
    }

    /// <summary>A steady zoom in and out. At the end the city is four times as large.</summary>
    private static GridScaleCtrlData CreateZoomSettings()
    {
        var steady = new Curve(new CurveKey(0, 0), new CurveKey(1, 1));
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
            lock_curve = steady,
            scale_speed = 18,
            scale_curve = steady,
            back_speed = 22,
            back_curve = steady,
        };
    }
}
