using GameEngine.CharaSLG;

// What the armies need from the start.
public sealed partial class Launcher
{
    partial void LoadArmyAnimations() => CharaSLGAniDataMgr.instance.LoadFullData(null, false);

    partial void InitArmies() => CharaSLGForceMgr.Instance.Init();
}
