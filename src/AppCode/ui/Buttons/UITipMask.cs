/// <summary>Hides its object, a tooltip, at the next press anywhere on the screen.</summary>
[LuaVisible]
public sealed class UITipMask : Component, IStep
{
    void IStep.Step(in FrameTime time)
    {
        if (WasPressedThisFrame(Engine.Current.Input))
            SceneObject.SetActive(false);
    }

    private static bool WasPressedThisFrame(GameInput input)
    {
        if (input.WasButtonPressed(0))
            return true;

        for (var i = 0; i < input.Touches.Count; i++)
        {
            if (input.Touches[i].Phase == TouchPhase.Began)
                return true;
        }

        return false;
    }
}
