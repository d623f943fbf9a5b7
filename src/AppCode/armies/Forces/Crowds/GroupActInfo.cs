namespace GameEngine.CharaSLG;

/// <summary>The pending actions of a group of units.</summary>
internal struct GroupActInfo
{
    public string ani_name;
    public float ani_speed;

    /// <summary>When to start the clip, in seconds since the scene was loaded; 0 if there is none to start.</summary>
    public float ani_delta_time;
    public string next_ani;
    public int ani_loop_time;

    /// <summary>Whether an effect is still to be launched.</summary>
    public bool eff_create;

    /// <summary>Seconds from the clip's start to the effect. Replaced with the absolute time once the clip starts.</summary>
    public float eff_create_time;
    public string eff_name;
    public int eff_type;
    public bool is_main_role;
    public bool use_for_rt;
    public Vector3 target_pos;
}
