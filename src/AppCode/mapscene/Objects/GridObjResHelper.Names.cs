using Plugins.Common;

namespace GameEngine.SceneNS;

// The types of objects and the names of their asset bundles.
internal sealed partial class GridObjResHelper
{
    private const string BundleFolder = "scene/GridScene/asset_package/";

    private readonly Dictionary<int, OBJ_ATLAS_DEFINE> _atlasDefinitions = [];

    /// <summary>Removes all types, so that the scripts can register theirs.</summary>
    public void ClearResType() => _atlasDefinitions.Clear();

    public void AddResType(int type_uid, string obj_path, bool need_season, bool need_level, bool need_snow_flag) =>
        _atlasDefinitions[type_uid] = new OBJ_ATLAS_DEFINE(obj_path, need_season, need_level, need_snow_flag);

    private void AddUsualTypes()
    {
        AddResType(GridSceneDefine.MAIN_TYPE_PLAYER, "city", need_season: true, need_level: false, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_RES, "mapres", need_season: true, need_level: true, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_NPC, "npccity", need_season: true, need_level: true, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_BUILD, "playerbuild", need_season: true, need_level: true, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_MISSION_NPC, "npcbuild", need_season: true, need_level: true, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_NEWCITY, "newcity", need_season: false, need_level: false, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_DIBIAO, "dibiao", need_season: true, need_level: false, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_MOUNTAIN, "mountain", need_season: true, need_level: false, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_TREE, "trees", need_season: true, need_level: false, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_RIVER, "river", need_season: false, need_level: false, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_ROAD, "road", need_season: true, need_level: false, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_OTHER, "other", need_season: false, need_level: false, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_SCALESUB, "scalesub", need_season: true, need_level: true, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_CLIFF, "cliff", need_season: true, need_level: true, need_snow_flag: false);
    }

    private static string KeyOf(in OBJ_ATLAS_DEFINE define, int main_type, int season_type, bool snow_flag) =>
        $"{main_type}_{(define.need_season ? season_type : 0)}_{(define.need_snow_flag && snow_flag ? 1 : 0)}";

    private static string NameOf(in OBJ_ATLAS_DEFINE define, int sub_type, int level) =>
        $"{sub_type}_{(define.need_level ? level : 0)}";

    private static string PathOf(in OBJ_ATLAS_DEFINE define, int season_type, bool snow_flag)
    {
        var season = define.need_season ? "_" + GridSceneDefine.season_strs[season_type] : "";
        var snow = define.need_snow_flag && snow_flag ? "_snow" : "";
        return $"{BundleFolder}asset_{define.obj_path}{season}{snow}{DriverCommPaths.ABFilePostfix}";
    }
}
