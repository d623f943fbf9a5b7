namespace GameEngine.CharaSLG;

public abstract partial class CharaSLGForce
{
    /// <summary>A figure of the army.</summary>
    private protected sealed class UnitInfo(int id, SLGUnitBase unit)
    {
        /// <summary>Its number in the army, and the place of the formation where it stands.</summary>
        public readonly int id = id;
        public int pos_id = id;

        /// <summary>Figures with a greater one die first.</summary>
        public int sort;
        public bool is_die;

        /// <summary>Game time at which a dead figure vanishes; 0 for none, as for the flight.</summary>
        public float hide_time;
        public float fly_time;
        public Vector3 fly_src;
        public Vector3 fly_dest;
        public readonly SLGUnitBase unit = unit;
    }
}
