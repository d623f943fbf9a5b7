namespace GameEngine.CharaSLG;

// Maps the names of animator states to the values of the parameter "trigger".
internal sealed partial class SLGBossAnimCtrl
{
    private const int None = (int)RoleAnimationState.none;
    private const int Stand = (int)RoleAnimationState.stand;

    /// <summary>The range of death states. A boss in one of these states has to stand up before it can do anything else.</summary>
    private const int FirstDeath = 500;
    private const int LastDeath = 599;

    private static readonly Dictionary<string, int> s_idsByName = [];
    private static readonly Dictionary<int, string> s_namesById = [];

    /// <summary>Adds the default states on the first call.</summary>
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

    /// <summary>Returns -1 if the name is unknown.</summary>
    public static int GetAnimationStateIdx(string name) => s_idsByName.GetValueOrDefault(name, None);

    public static string GetAnimationStateName(int id) => s_namesById.GetValueOrDefault(id, "none");

    /// <summary>Whether the boss has to stand up after this state before it can do anything else.</summary>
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
