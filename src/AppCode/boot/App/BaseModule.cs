using GameEngine.ResNS;
using Plugins.Base;
using Plugins.Utils;

namespace GameEngine.Main;

/// <summary>Keeps loading resources and tracking the window's size while the game runs.</summary>
public sealed class BaseModule : CAppModule
{
    public override void Update()
    {
        ResManager.Instance.Update();
        ScreenResizeHelper.Update();
    }
}
