using GameEngine.ResNS;
using Plugins.Base;

namespace GameEngine.Main;

/// <summary>Keeps the resources loading.</summary>
public sealed class BaseModule : CAppModule
{
    public override void Update() => ResManager.Instance.Update();
}
