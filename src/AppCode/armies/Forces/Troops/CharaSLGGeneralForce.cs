using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>A general: an army with a single unit, which stands in the last slot of each formation.</summary>
[LuaVisible]
public sealed class CharaSLGGeneralForce : SingleModelForce
{
    private const int UnitIndex = 1;

    private protected override ArmyType Type => ArmyType.Generals;

    private protected override (int, int) MaxKnockbackAngles => (0, 0);

    private ForcePosData Slot => _template!.forms[(int)_formation][^1];

    /// <summary>The new template isn't used until the army is created again.</summary>
    public override void changeExtID(int ext_id)
    {
        if (ext_id == _extId)
            return;

        _extId = ext_id;
        GroupSlots(sortUnits: false);
    }

    public override void changeFormType(FORM_TYPE form_type)
    {
        if (form_type == _formation || !HasFormation(form_type))
            return;

        _formation = form_type;
        GroupSlots(sortUnits: false);
    }

    /// <summary>All formations have one general, so this never fails.</summary>
    public override void copyPos(int copyForm) => base.copyPos((int)_formation);

    /// <summary>Plays the clip once, whatever <paramref name="loop_time"/> is.</summary>
    public override void playAni(string ani_name, float ani_speed, int loop_time) => base.playAni(ani_name, ani_speed, 1);

    private protected override void CreateUnits(bool playIdleAni, bool isBigMap, bool useInstancing)
    {
        (_playIdleAni, _isBigMap, _usesInstancing) = (playIdleAni, isBigMap, useInstancing);
        _unitType = GetRealUnitType(UnitType.General);
        _template = CharaSLGForceDataMgr.instance.GetData(_extId)!;
        AddUnit(UnitIndex);
        _allUnits[0].unit.PlayIdleAni = false;
        Count = 1;
        GroupSlots(sortUnits: false);
        StartAtFullStrength();
    }

    private protected override Quaternion GetUnitRotation(UnitInfo info) => _rotation;

    /// <summary>If the template has no soldiers, a hidden general isn't shown again until its strength is set.</summary>
    private protected override int GetUnitCountWhenShown() => _template!.unit_count[(int)_formation] == 0 ? 0 : GetUnitCount(_percent);

    private protected override void GroupSlots(bool sortUnits)
    {
        ResetGroups(1);
        _slotsByGroup[0].Add(Slot);
        _slotOffsets = new Vector3[UnitIndex + 1];
        UpdateSlotOffsets();
        _needsUnitRotation = true;
    }

    private protected override UnitInfo GetActingUnit(int slotIndex) => _allUnits[0];

    private protected override void UpdateSlotOffsets()
    {
        _slotOffsets[UnitIndex] = Vector3.Transform(Slot.unit_pos, _rotation) * _scale;
        _needsUnitMove = true;
    }

    /// <summary>Throws the general straight back by the minimum distance. A dead general doesn't play the clip.</summary>
    private protected override void KnockBackUnits(float minDistance, float maxDistance, int maxAngle, string? clipName)
    {
        if (!_isVisible || Count == 0)
            return;

        var info = _allUnits[0];
        Halt(info);
        KnockBack(info, minDistance, minDistance, 0);
        if (clipName != null && !info.is_die)
            PlayThenStand(info, clipName);
    }
}
