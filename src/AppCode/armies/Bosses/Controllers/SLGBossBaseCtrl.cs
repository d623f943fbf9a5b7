namespace GameEngine.CharaSLG;

/// <summary>Manages the capsule that represents a boss's size.</summary>
internal sealed class SLGBossBaseCtrl
{
    private const float Step = 0.1f;
    private const float Slope = 45;

    private readonly Capsule _charaCtrl;

    public SLGBossBaseCtrl(SceneObject boss, float radius, float height, float centerAdd)
    {
        var capsule = boss.GetComponent<Capsule>();
        _charaCtrl = capsule != null ? capsule : boss.AddComponent<Capsule>();
        (_charaCtrl.StepOffset, _charaCtrl.SlopeLimit) = (Step, Slope);
        changeCharaCtrlSize(radius, height, centerAdd);
    }

    /// <param name="centerAdd">The height of the capsule's lower end above the ground.</param>
    public void changeCharaCtrlSize(float radius, float height, float centerAdd)
    {
        _charaCtrl.Center = new Vector3(0, Math.Max(height / 2, radius) + centerAdd, 0);
        (_charaCtrl.Radius, _charaCtrl.Height) = (radius, height);
    }
}
