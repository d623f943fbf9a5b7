using GameEngine.Dev;
using Plugins.UI;

/// <summary>Stands in the scene between two runs of the game and clears up after the first.</summary>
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
