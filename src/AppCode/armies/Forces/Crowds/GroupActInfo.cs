namespace GameEngine.CharaSLG;

/// <summary>What a group of figures is about to do.</summary>
internal struct GroupActInfo
{
    public string ani_name;
    public float ani_speed;

    /// <summary>When the clip starts, in seconds since the scene was loaded; 0 when nothing is to start.</summary>
    public float ani_delta_time;
    public string next_ani;
    public int ani_loop_time;

    /// <summary>Whether an effect is to fly.</summary>
    public bool eff_create;

    /// <summary>Seconds after the clip's start; once that has come, the time of the effect.</summary>
    public float eff_create_time;
    public string eff_name;
    public int eff_type;
    public bool is_main_role;
    public bool use_for_rt;
    public Vector3 target_pos;
}
