namespace GameEngine.CharaSLG;

/// <summary>An army whose units all have the same model, which can be replaced and faded.</summary>
public abstract class SingleModelForce : TroopForce
{
    public override void changeModel(int model_id)
    {
        _modelId = model_id;
        foreach (var info in _allUnits)
            CharaSLGUnitMgr.instance.ChangeUnitModel(Type, info.unit.uni_id, model_id, _unitType);
    }

    public override void playPrepareSkill()
    {
        if (_isVisible && _pendingGroupActions.Length > 0)
            ScheduleClip(0, "skill2", 1, 1, "skill3");
    }

    public override void BeginAlphaFade(float fadeTime, float startValue, float endValue)
    {
        foreach (var info in ActiveUnits)
            info.unit.BeginAlphaFade(fadeTime, startValue, endValue);
    }

    public override void EndAlphaFade()
    {
        foreach (var info in ActiveUnits)
            info.unit.EndAlphaFade();
    }

    private protected override int GetModelId(int unitIndex) => _modelId;
}
