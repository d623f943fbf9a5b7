namespace GameEngine.SceneNS;

public sealed partial class HexPathFinder
{
    /// <summary>A registered route. It is equal to the same route in the opposite direction.</summary>
    internal readonly record struct HexPathKey(int start_rc, int end_rc, double faction_id, PathType path_type)
    {
        public bool Equals(HexPathKey other) =>
            faction_id == other.faction_id && path_type == other.path_type
            && ((start_rc == other.start_rc && end_rc == other.end_rc) || (start_rc == other.end_rc && end_rc == other.start_rc));

        public override int GetHashCode() => HashCode.Combine(start_rc ^ end_rc, faction_id, path_type);
    }
}
