namespace GameEngine.SceneNS;

/// <summary>A building or resource point on a cell. Resource points have main type 2, and only a subtype and a level.</summary>
public readonly record struct EditorGridItemInfo(
    int rc_index, byte main_type, byte sub_type, byte level, byte owner_guild, string? custom_name, int template_id, int event_id)
{
    internal EditorGridItemInfo(int rc_index, GridResInfo point)
        : this(rc_index, GridSceneDefine.MAIN_TYPE_RES, point.sub_type, point.level, 0, null, 0, 0)
    {
    }

    internal EditorGridItemInfo(int rc_index, GridBuildInfo build)
        : this(
            rc_index, build.main_type, build.sub_type, build.level, build.owner_guild, build.custom_name, build.template_id, build.event_id)
    {
    }

    public override string ToString() =>
        $"({rc_index}, {main_type}, {sub_type}, {level}, {owner_guild}, {custom_name}, {template_id}, {event_id})";
}
