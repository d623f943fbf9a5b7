using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>What soldiers, generals and mixed armies share: how they follow, fall and rise again, and what their groups do.</summary>
public abstract partial class CrowdForce : FormationForce
{
    /// <summary>Nearer to its place than this, a figure has reached it.</summary>
    private protected virtual float Reach => 0.05f;

    /// <summary>Whether the figures on outer places die first.</summary>
    private protected virtual bool SortsFigures => false;

    public override void setUnitRotation(Quaternion r)
    {
        foreach (var info in Units)
            info.unit.SetDesRotation(r, _unitRotationSpeed);
    }

    public override void changeTexID(int tex_id)
    {
        var looks = CharaSLGAniDataMgr.instance.GetModelTexCnt(_modelId);
        foreach (var info in _allUnits)
            info.unit.tex_index = tex_id == -1 ? Random.Range(0, looks) : tex_id;
    }

    /// <summary>Groups the figures anew, if another formation has as many of them.</summary>
    public override void copyPos(int copyForm)
    {
        if (gameObject == null)
            return;

        if (copyForm >= 0 && copyForm < SLGForceData.FORM_COUNT && _template!.unit_count[copyForm] == _template.unit_count[(int)_formation])
            Group(sortsFigures: false);
        else
            GameLogger.Error("所选阵形单位数量不一致，无法复制。");
    }

    public override void RefrashShadow()
    {
        foreach (var info in Units)
            info.unit.RefrashShadow();
    }

    public override void SetIgnoreY(bool ignore_y)
    {
        foreach (var info in Units)
            info.unit.SetIgnoreY(ignore_y);
    }

    public override void EquipWeapon(int weapon_id) => GameLogger.Error("单位军队不支持换装");

    private protected override void CreateUnits(bool playIdleAni, bool isBigMap, bool instUnit)
    {
        base.CreateUnits(playIdleAni, isBigMap, instUnit);
        Group(SortsFigures);
        StartWhole();
    }

    /// <summary>Begins at full strength, for which the scripts may want fewer figures.</summary>
    private protected void StartWhole()
    {
        _livingCount = Count;
        setPercent(1, false);
    }

    private protected override void DisposeUnits()
    {
        base.DisposeUnits();
        _livingCount = 0;
    }

    /// <summary>Makes all figures anew, at full strength.</summary>
    private protected void Recreate()
    {
        DisposeUnits();
        CreateUnits(_playIdleAni, _isBigMap, _usesCrowds);
    }

    /// <summary>Whether the army is there and its template has a sound formation of that kind; a bad one is an error line.</summary>
    private protected bool CanStand(FORM_TYPE form_type)
    {
        if (gameObject == null)
            return false;
        if (_template!.FindFault(form_type) is not { } fault)
            return true;

        GameLogger.Error(fault);
        return false;
    }

    /// <summary>Units a second for a figure so far from its place.</summary>
    private protected virtual float WalkSpeed(float distance) => float.Lerp(
        0.98f * FollowSpeed, 1.3f * FollowSpeed, Math.Clamp(distance / Math.Max(1, FollowSpeed), 0, 1));

    private protected override void UpdateUnitRotate()
    {
        if (_allUnits.Count == 0)
            return;

        UpdatePlaceOffsets();
        foreach (var info in Units)
        {
            if (_isVisible && !info.is_die)
                info.unit.SetDesRotation(FacingOf(info), _unitRotationSpeed);
        }
    }

    private protected override bool UpdateUnitMove()
    {
        if (!_isVisible)
            return true;

        var areAllThere = true;
        foreach (var info in Units)
            areAllThere &= info.is_die || Follow(info);
        if (!areAllThere)
            return false;

        foreach (var info in Units)
        {
            Halt(info);
            if (!info.is_die && !info.unit.IsAttackAni())
                PlayThenStand(info, "stand");
        }

        return true;
    }

    /// <summary>Sends a figure to its place; true when it is there.</summary>
    private bool Follow(UnitInfo info)
    {
        var place = PlaceOf(info);
        var distance = Vector3.Distance(info.unit.localPosition, place);
        if (distance < Reach)
            return true;

        info.unit.SetMoveAni(GetMoveAni());
        info.unit.SetMoveSpeed(WalkSpeed(distance));
        info.unit.GotoPosition(place, false, null, null);
        return false;
    }
}
