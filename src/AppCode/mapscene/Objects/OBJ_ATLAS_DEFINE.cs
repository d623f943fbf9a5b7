namespace GameEngine.SceneNS;

/// <summary>Which bundles hold the objects of a main type.</summary>
/// <param name="need_season">Whether each season has its own.</param>
/// <param name="need_level">Whether the objects' names tell the level.</param>
/// <param name="need_snow_flag">Whether there is another one for snowy ground.</param>
internal readonly record struct OBJ_ATLAS_DEFINE(string obj_path, bool need_season, bool need_level, bool need_snow_flag);
