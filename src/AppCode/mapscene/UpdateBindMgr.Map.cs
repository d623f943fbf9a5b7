using GameEngine.SceneNS;
using GameEngine.Utils;

// The map's per-frame updates. An exception in one doesn't stop the others.
public sealed partial class UpdateBindMgr
{
    partial void StepHexOverlays() => StepSafely(static _ => HexShowHelper.instance.Update(), 0);

    partial void StepMapItems() => StepSafely(static _ => GridTemplateItemMgr.instance.Update(), 0);

    partial void StepMapScale(float deltaTime) => StepSafely(static delta => GridSceneScale.instance.Update(delta), deltaTime);

    private static void StepSafely(Action<float> step, float deltaTime)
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
