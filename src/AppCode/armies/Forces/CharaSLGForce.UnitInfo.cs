namespace GameEngine.CharaSLG;

public abstract partial class CharaSLGForce
{
    private protected sealed class UnitInfo(int id, SLGUnitBase unit)
    {
        /// <summary>The unit's index in the army, and the index of its slot in the formation.</summary>
        public readonly int id = id;
        public int pos_id = id;

        /// <summary>Units with higher values die first.</summary>
        public int sort;
        public bool is_die;

        /// <summary>The game time when the dead unit disappears; 0 if it is alive or has disappeared.</summary>
        public float hide_time;

        /// <summary>The game time when the unit was thrown back; 0 if it isn't in the air.</summary>
        public float fly_time;
        public Vector3 fly_src;
        public Vector3 fly_dest;
        public readonly SLGUnitBase unit = unit;
    }
}
