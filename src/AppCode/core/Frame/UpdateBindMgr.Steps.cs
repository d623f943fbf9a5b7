// The steps by name. Each is written in its manager's folder and does nothing until that is there.
public sealed partial class UpdateBindMgr
{
    partial void StepGameVersions(float deltaTime);

    partial void StepArmies(float deltaTime);

    partial void StepEffects(float deltaTime);

    partial void StepEffectPool();

    partial void StepFog();

    partial void StepCityFog();

    /// <param name="deltaTime">Real time: touch goes on while the game stands still.</param>
    partial void StepTouch(float deltaTime);

    partial void StepHexOverlays();

    partial void StepMapItems();

    partial void StepMapScale(float deltaTime);

    partial void StepDayNight(float deltaTime);

    /// <summary>Hands what the server sent to the scripts.</summary>
    partial void StepNetwork();

    partial void LateStepFollowers();

    partial void LateStepArmies(float deltaTime);

    partial void LateStepBigMap(float deltaTime);
}
