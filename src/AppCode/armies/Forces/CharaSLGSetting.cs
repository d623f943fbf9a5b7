namespace GameEngine.CharaSLG;

/// <summary>What the scripts set for all armies.</summary>
[LuaVisible]
public sealed class CharaSLGSetting
{
    /// <summary>The part of an army's figures that stands for its full strength.</summary>
    public float UNIT_FORCE_MAX_PERCENT = 1;

    public static CharaSLGSetting Instance { get; } = new();
}
