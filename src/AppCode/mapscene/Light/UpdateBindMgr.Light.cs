// The daylight's step.
public sealed partial class UpdateBindMgr
{
    partial void StepDayNight(float deltaTime) => DNLightMgr.Update(deltaTime);
}
