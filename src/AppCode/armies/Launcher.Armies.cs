using GameEngine.CharaSLG;

// Loads the armies' data at startup.
public sealed partial class Launcher
{
    partial void LoadArmyAnimations() => CharaSLGAniDataMgr.instance.LoadFullData(null, false);

    partial void InitArmies() => CharaSLGForceMgr.Instance.Init();
}
