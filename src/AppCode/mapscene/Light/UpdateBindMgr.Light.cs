public sealed partial class UpdateBindMgr
{
    partial void StepDayNight(float deltaTime) => DNLightMgr.Update(deltaTime);
}
