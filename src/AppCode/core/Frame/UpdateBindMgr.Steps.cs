// The managers' updates. Each is implemented in its manager's folder.
public sealed partial class UpdateBindMgr
{
    partial void StepGameVersions(float deltaTime);

    partial void StepArmies(float deltaTime);

    partial void StepEffects(float deltaTime);

    partial void StepEffectPool();

    partial void StepFog();

    partial void StepCityFog();

    /// <param name="deltaTime">Unscaled, since touch input continues while the game is paused.</param>
    partial void StepTouch(float deltaTime);

    partial void StepHexOverlays();

    partial void StepMapItems();

    partial void StepMapScale(float deltaTime);

    partial void StepDayNight(float deltaTime);

    /// <summary>Delivers the server's messages to the scripts.</summary>
    partial void StepNetwork();

    partial void LateStepFollowers();

    partial void LateStepArmies(float deltaTime);

    partial void LateStepBigMap(float deltaTime);
}
