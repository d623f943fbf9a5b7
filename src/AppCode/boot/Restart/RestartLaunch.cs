using GameEngine.Dev;
using Plugins.UI;

/// <summary>Shows the background of the restart scene and starts <see cref="SceneReset"/>.</summary>
public sealed class RestartLaunch : Component
{
    protected override void OnCreated()
    {
        DevBaseConfig.SetScreenNeverSleep();
        var canvas = SceneObject.GetInChildren<Canvas>();
        if (canvas != null)
            CommonBG.Instance.AddBG(canvas.Transform);
    }

    protected override void OnStart()
    {
        if (Global.GetComponentType("SceneReset") is { } reset && SceneObject.GetComponent(reset) == null)
            SceneObject.AddComponent(reset);
    }
}
