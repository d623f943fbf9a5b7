namespace GameEngine.SceneNS;

/// <summary>Defines which asset bundles contain the objects of a type.</summary>
/// <param name="need_season">Whether there is a bundle for each season.</param>
/// <param name="need_level">Whether the objects' names include the level.</param>
/// <param name="need_snow_flag">Whether there is another bundle for snow-covered ground.</param>
internal readonly record struct OBJ_ATLAS_DEFINE(string obj_path, bool need_season, bool need_level, bool need_snow_flag);
