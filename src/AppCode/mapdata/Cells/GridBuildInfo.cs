namespace GameEngine.SceneNS;

/// <summary>A building that the map itself puts on a cell. The kind counts from 0 here and from 1 in the scripts.</summary>
public readonly record struct GridBuildInfo(
    byte main_type, byte sub_type, byte level, byte owner_guild, string custom_name, int template_id, int event_id);
