namespace GameEngine.CharaSLG;

/// <summary>The trajectories of arrows and spells, by type. The scripts fill the table at startup.</summary>
[LuaVisible]
public static class SLGCharaDefine
{
    internal static readonly EffectBezierParam DefaultBezierParam = new()
    {
        desc = "默认",
        caster_offset = new Vector3(0, 0, -6.5f),
        target_offset = new Vector3(0, 0, 7.5f),
        min_dist = 40,
        max_dist = 55,
        min_angle = 40,
        max_angle = 45,
        time_pow = 1.5f,
    };

    public static Dictionary<int, EffectBezierParam> bezierParamDict { get; set; } = [];

    /// <param name="min_dist">The minimum distance of the curve's control point from the start, in percent of the flight's length.</param>
    /// <param name="min_angle">The minimum angle at which the curve rises, in degrees.</param>
    /// <param name="create_time">Seconds from the start of the clip to the launch.</param>
    /// <param name="speed">World units per second.</param>
    public static void SetBezierParma(
        int effect_type, string desc, int min_dist, int max_dist, int min_angle, int max_angle, float time_power,
        Vector3 caster_offset, Vector3 target_offset, float create_time, float speed) =>
        bezierParamDict[effect_type] = new EffectBezierParam
        {
            desc = desc,
            min_dist = min_dist,
            max_dist = max_dist,
            min_angle = min_angle,
            max_angle = max_angle,
            time_pow = time_power,
            caster_offset = caster_offset,
            target_offset = target_offset,
            create_time = create_time,
            speed = speed,
        };

    /// <summary>Returns the default trajectory if the type is unknown.</summary>
    public static EffectBezierParam GetBezierParma(int effect_type) =>
        bezierParamDict.GetValueOrDefault(effect_type, DefaultBezierParam);

    /// <summary>The trajectory of a type of effect.</summary>
    [LuaVisible]
    public sealed class EffectBezierParam
    {
        /// <summary>The minimum flight time in seconds. An effect with a duration of 0 would never end.</summary>
        private const float MinFlightTime = 0.01f;

        public string desc = "";

        /// <summary>Offset of the start position from the unit, in the army's local space.</summary>
        public Vector3 caster_offset;

        /// <summary>Offset of the end position from the target, in the army's local space.</summary>
        public Vector3 target_offset;

        public int min_dist;
        public int max_dist;
        public int min_angle;
        public int max_angle;

        /// <summary>Exponent of the progress. 1 moves at constant speed, higher values start slowly.</summary>
        public float time_pow = 1;

        public float create_time;
        public float speed = 1;

        /// <summary>The flight time for a distance, in seconds. Without a speed, uses the default speed.</summary>
        internal float GetFlightTime(float distance) =>
            Math.Max(distance / (speed > 0 ? speed : DefaultBezierParam.speed), MinFlightTime);
    }
}
