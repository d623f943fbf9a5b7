using GameEngine.Dev;
using GameEngine.Utils;
using Plugins.UI;

/// <summary>Shows the background of the restart scene and starts <see cref="SceneReset"/>.</summary>
public sealed class RestartLaunch : Component
{
    protected override void OnCreated()
    {
        DevBaseConfig.SetScreenNeverSleep();
        var canvas = SceneObject.GetInChildren<Canvas>();
        if (canvas == null)
            return;

        CommonBG.Instance.AddBG(canvas.Transform);
        OrientationManager.SetCanvasScale(canvas.SceneObject.GetComponent<CanvasScaler>());
    }

    protected override void OnStart()
    {
        if (Global.GetComponentType("SceneReset") is { } reset && SceneObject.GetComponent(reset) == null)
            SceneObject.AddComponent(reset);
    }
}
