namespace GameEngine.CharaSLG;

/// <summary>Settings for all armies, which the scripts change.</summary>
[LuaVisible]
public sealed class CharaSLGSetting
{
    /// <summary>The fraction of an army's units that are shown at full strength.</summary>
    public float UNIT_FORCE_MAX_PERCENT = 1;

    public static CharaSLGSetting Instance { get; } = new();
}
