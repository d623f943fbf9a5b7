namespace GameEngine.CharaSLG;

public static partial class SLGCharaDefine
{
    /// <summary>The trajectory of a type of effect.</summary>
    [LuaVisible]
    public sealed class EffectBezierParam
    {
        /// <summary>The minimum flight time in seconds. An effect with a duration of 0 would never end.</summary>
        private const float MinFlightTime = 0.01f;

        public string desc = "";

        /// <summary>Offsets of the start and end position, before the army's rotation.</summary>
        public Vector3 caster_offset;
        public Vector3 target_offset;
        public int min_dist;
        public int max_dist;
        public int min_angle;
        public int max_angle;
        public float time_pow = 1;
        public float create_time;
        public float speed = 1;

        /// <summary>The flight time for a distance, in seconds. Without a speed, uses the default speed.</summary>
        internal float TimeFor(float distance) =>
            Math.Max(distance / (speed > 0 ? speed : DefaultBezierParam.speed), MinFlightTime);
    }
}
