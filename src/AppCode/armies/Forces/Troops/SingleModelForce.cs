namespace GameEngine.CharaSLG;

/// <summary>An army whose units all have the same model, which can be replaced and faded.</summary>
public abstract class SingleModelForce : TroopForce
{
    public override void changeModel(int model_id)
    {
        _modelId = model_id;
        foreach (var info in _allUnits)
            CharaSLGUnitMgr.instance.ChangeUnitModel(Owner, info.unit.uni_id, model_id, _unitType);
    }

    public override void playPrepareSkill()
    {
        if (_isVisible && _orders.Length > 0)
            Order(0, "skill2", 1, 1, "skill3");
    }

    public override void BeginAlphaFade(float fadeTime, float startValue, float endValue)
    {
        foreach (var info in Units)
            info.unit.BeginAlphaFade(fadeTime, startValue, endValue);
    }

    public override void EndAlphaFade()
    {
        foreach (var info in Units)
            info.unit.EndAlphaFade();
    }

    private protected override int GetModelId(int index) => _modelId;
}
