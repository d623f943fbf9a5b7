using GameEngine.SceneNS;
using GameEngine.Utils;

// The map's per-frame updates. An exception in one doesn't stop the others.
public sealed partial class UpdateBindMgr
{
    partial void StepHexOverlays() => StepAlone(static _ => HexShowHelper.instance.Update(), 0);

    partial void StepMapItems() => StepAlone(static _ => GridTemplateItemMgr.instance.Update(), 0);

    partial void StepMapScale(float deltaTime) => StepAlone(static delta => GridSceneScale.instance.Update(delta), deltaTime);

    private static void StepAlone(Action<float> step, float deltaTime)
    {
        try
        {
            step(deltaTime);
        }
        catch (Exception exception)
        {
            GameLogger.Except(exception);
        }
    }
}
