namespace GameEngine.CharaSLG;

public static partial class SLGCharaDefine
{
    /// <summary>How one kind of effect flies.</summary>
    [LuaVisible]
    public sealed class EffectBezierParam
    {
        /// <summary>Seconds; an effect that lasts none stays for ever.</summary>
        private const float ShortestFlight = 0.01f;

        public string desc = "";

        /// <summary>Where it starts and ends, before the army's turn.</summary>
        public Vector3 caster_offset;
        public Vector3 target_offset;
        public int min_dist;
        public int max_dist;
        public int min_angle;
        public int max_angle;
        public float time_pow = 1;
        public float create_time;
        public float speed = 1;

        /// <summary>Seconds for a way; without a speed the default one counts.</summary>
        internal float TimeFor(float distance) =>
            Math.Max(distance / (speed > 0 ? speed : DefaultBezierParam.speed), ShortestFlight);
    }
}
