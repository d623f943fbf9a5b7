using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>The base class of soldiers, generals and mixed armies. Units follow the army, die and revive, and act in groups.</summary>
public abstract partial class TroopForce : FormationForce
{
    /// <summary>The slots of each group. The units of a group act at the same time.</summary>
    private protected readonly List<List<ForcePosData>> _slotsByGroup = [];

    /// <summary>The number of units in every formation, as set by the scripts; 0 for the template's numbers.</summary>
    private protected int _requestedUnitCount;

    /// <summary>The distance at which a unit has reached its slot.</summary>
    private protected virtual float ArrivalDistance => 0.05f;

    /// <summary>Whether the units in outer slots die first.</summary>
    private protected virtual bool SortsUnitsByDistance => false;

    public override void setUnitRotation(Quaternion r)
    {
        foreach (var info in ActiveUnits)
            info.unit.SetDesRotation(r, _unitRotationSpeed);
    }

    public override void changeTexID(int tex_id)
    {
        var textures = CharaSLGAniDataMgr.instance.GetModelTexCnt(_modelId);
        foreach (var info in _allUnits)
            info.unit.tex_index = tex_id == -1 ? Random.Range(0, textures) : tex_id;
    }

    /// <summary>Regroups the units. Logs an error instead if the given formation doesn't have as many units as the current one.</summary>
    public override void copyPos(int copyForm)
    {
        if (gameObject == null)
            return;

        if (_requestedUnitCount > 0
            || (copyForm >= 0 && copyForm < SLGForceData.FORM_COUNT && _template!.unit_count[copyForm] == _template.unit_count[(int)_formation]))
            GroupSlots(sortUnits: false);
        else
            GameLogger.Error("所选阵形单位数量不一致，无法复制。");
    }

    public override void RefrashShadow()
    {
        foreach (var info in ActiveUnits)
            info.unit.RefrashShadow();
    }

    public override void SetIgnoreY(bool ignore_y)
    {
        foreach (var info in ActiveUnits)
            info.unit.SetIgnoreY(ignore_y);
    }

    public override void EquipWeapon(int weapon_id) => GameLogger.Error("单位军队不支持换装");

    private protected override void CreateUnits(bool playIdleAni, bool isBigMap, bool useInstancing)
    {
        base.CreateUnits(playIdleAni, isBigMap, useInstancing);
        _requestedUnitCount = 0;
        GroupSlots(SortsUnitsByDistance);
        StartAtFullStrength();
    }

    /// <summary>Sets full strength. Even then, <see cref="CharaSLGSetting"/> may hide a fraction of the units.</summary>
    private protected void StartAtFullStrength()
    {
        _livingUnitCount = Count;
        setPercent(1, false);
    }

    private protected override void DisposeUnits()
    {
        base.DisposeUnits();
        _livingUnitCount = 0;
    }

    /// <summary>Creates all units again, at full strength.</summary>
    private protected void RecreateUnits()
    {
        DisposeUnits();
        CreateUnits(_playIdleAni, _isBigMap, _usesInstancing);
    }

    /// <summary>Whether the army exists and its template has a valid formation of this type. Logs an error if it is invalid.</summary>
    private protected bool HasFormation(FORM_TYPE formationType)
    {
        if (gameObject == null)
            return false;
        if (_template!.FindFormationError(formationType) is not { } error)
            return true;

        GameLogger.Error(error);
        return false;
    }

    /// <summary>The speed of a unit in world units per second, which depends on the distance to its slot.</summary>
    private protected virtual float GetWalkSpeed(float distance) => float.Lerp(
        0.98f * FollowSpeed, 1.3f * FollowSpeed, Math.Clamp(distance / Math.Max(1, FollowSpeed), 0, 1));

    private protected override void UpdateUnitRotate()
    {
        if (_allUnits.Count == 0)
            return;

        UpdateSlotOffsets();
        foreach (var info in ActiveUnits)
        {
            if (_isVisible && !info.is_die)
                info.unit.SetDesRotation(GetUnitRotation(info), _unitRotationSpeed);
        }
    }

    private protected override bool UpdateUnitMove()
    {
        if (!_isVisible)
            return true;

        var haveAllArrived = true;
        foreach (var info in ActiveUnits)
            haveAllArrived &= info.is_die || Follow(info);
        if (!haveAllArrived)
            return false;

        foreach (var info in ActiveUnits)
        {
            Halt(info);
            if (!info.is_die && !info.unit.IsAttackAni())
                PlayThenStand(info, "stand");
        }

        return true;
    }

    /// <summary>Divides the slots into groups and sorts each group by the distance from the center, with some randomness.</summary>
    private protected virtual void GroupSlots(bool sortUnits)
    {
        ApplyTemplateSlots();
        ResetGroups(_template!.max_group[(int)_formation]);
        for (var i = 0; i < _allUnits.Count; i++)
        {
            var slot = Slots[i];
            slot.id = i;
            slot.sort = slot.dist + Random.Range(30, 300);
            if (sortUnits)
                _allUnits[i].sort = slot.sort;
            if (slot.group < _slotsByGroup.Count)
                _slotsByGroup[slot.group].Add(slot);
        }

        foreach (var group in _slotsByGroup)
            group.Sort(static (a, b) => a.sort.CompareTo(b.sort));
        if (sortUnits)
            _allUnits.Sort(static (a, b) => a.sort.CompareTo(b.sort));
    }

    /// <summary>Creates empty groups and cancels their pending actions.</summary>
    private protected void ResetGroups(int groupCount)
    {
        _slotsByGroup.Clear();
        for (var i = 0; i < groupCount; i++)
            _slotsByGroup.Add([]);
        _pendingGroupActions = new GroupActInfo[groupCount];
    }

    /// <summary>Sends a unit to its slot. Returns true if it has arrived.</summary>
    private bool Follow(UnitInfo info)
    {
        var target = GetSlotPosition(info);
        var distance = Vector3.Distance(info.unit.localPosition, target);
        if (distance < ArrivalDistance)
            return true;

        info.unit.SetMoveAni(GetMoveAni());
        info.unit.SetMoveSpeed(GetWalkSpeed(distance));
        info.unit.GotoPosition(target, false, null, null);
        return false;
    }
}
