using GameEngine.ResNS;
using Plugins.Base;
using Plugins.Utils;

namespace GameEngine.Main;

/// <summary>Keeps the resources loading and watches the screen's size, from the boot's end to the next one's start.</summary>
public sealed class BaseModule : CAppModule
{
    public override void Update()
    {
        ResManager.Instance.Update();
        ScreenResizeHelper.Update();
    }
}
