namespace GameEngine.CharaSLG;

/// <summary>All bosses.</summary>
public sealed class CharaSLGBossMgr
{
    public static CharaSLGBossMgr Instance { get; } = new();

    public void Init()
    {
    }

    public void update(float elapsedTime)
    {
    }
}
