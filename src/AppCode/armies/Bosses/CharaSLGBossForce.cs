namespace GameEngine.CharaSLG;

/// <summary>A boss: an army of one figure with bones.</summary>
public sealed class CharaSLGBossForce : CharaSLGForce
{
    private protected override void createUnit(bool playIdleAni, bool isBigMap, bool instUnit)
    {
    }

    private protected override void disposeUnit()
    {
    }
}
