namespace GameEngine.CharaSLG;

// The names that the animators' states have, and their numbers in "trigger".
internal sealed partial class SLGBossAnimCtrl
{
    private const int None = (int)RoleAnimationState.none;
    private const int Stand = (int)RoleAnimationState.stand;

    /// <summary>From the first to the last of those that lock a boss until it stands again.</summary>
    private const int FirstDeath = 500;
    private const int LastDeath = 599;

    private static readonly Dictionary<string, int> s_idsByName = [];
    private static readonly Dictionary<int, string> s_namesById = [];

    /// <summary>Fills the table, once a process.</summary>
    public static void InitAnimationState()
    {
        if (s_idsByName.Count > 0)
            return;

        foreach (var known in (ReadOnlySpan<RoleAnimationState>)[
            RoleAnimationState.none, RoleAnimationState.stand, RoleAnimationState.attack, RoleAnimationState.skill,
            RoleAnimationState.skill2, RoleAnimationState.skill3, RoleAnimationState.skill4, RoleAnimationState.skill5,
            RoleAnimationState.skill6, RoleAnimationState.skill7, RoleAnimationState.skill8, RoleAnimationState.skill9,
            RoleAnimationState.hit, RoleAnimationState.die, RoleAnimationState.dizzy, RoleAnimationState.win, RoleAnimationState.create])
        {
            SetAnimationState(known.ToString(), (int)known);
        }
    }

    public static void SetAnimationState(string name, int id) => (s_idsByName[name], s_namesById[id]) = (id, name);

    /// <summary>-1 for an unknown name.</summary>
    public static int GetAnimationStateIdx(string name) => s_idsByName.GetValueOrDefault(name, None);

    public static string GetAnimationStateName(int id) => s_namesById.GetValueOrDefault(id, "none");

    /// <summary>Whether the state locks a boss until it stands again.</summary>
    public static bool IsDeath(int id) => id is >= FirstDeath and <= LastDeath;

    private static int FindState(int pathHash)
    {
        foreach (var (name, id) in s_idsByName)
        {
            if (Animator.HashOf(name) == pathHash)
                return id;
        }

        return None;
    }
}
