using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>An army of soldiers with the same model.</summary>
[LuaVisible]
public sealed class CharaSLGUnitForce : SingleModelForce
{
    /// <summary>
    /// Minimum angle, in degrees, at which the formation turns immediately and each soldier takes the nearest slot. 60, less rounding.
    /// </summary>
    private const float LargeRotationAngle = 59.99f;

    private const float SlotArrivalDistance = 0.1f;
    private const int MaxSlotCandidates = 5;

    private readonly List<int> _freeSlotIndices = [];

    private protected override ArmyType Type => ArmyType.Soldiers;

    private protected override bool SortsUnitsByDistance => true;

    private protected override bool RotatesWhenPlaced => true;

    private protected override (int, int) MaxKnockbackAngles => (30, 0);

    /// <summary>Limits the number of active units in every formation. 0 activates all units of the template.</summary>
    public void setUnitCount(int n) => SetActiveUnitCount(n);

    public override void changeExtID(int ext_id)
    {
        if (ext_id == _extId || gameObject == null || CharaSLGForceDataMgr.instance.GetValidData(ext_id, _formation) == null)
            return;

        // If only the units were turned, reset the target. Otherwise the army would turn toward it once the units are created again.
        if (!_needsUnitRotation)
            _targetRotation = _rotation;
        _extId = ext_id;
        RecreateUnits();
        setUnitPos(true, true);
    }

    public override void changeFormType(FORM_TYPE form_type)
    {
        if (form_type == _formation || !HasFormation(form_type))
            return;

        var hasOtherCount = _template!.unit_count[(int)form_type] != _allUnits.Count;
        _formation = form_type;
        if (!hasOtherCount)
        {
            GroupSlots(sortUnits: false);
            return;
        }

        var (requestedCount, percent) = (_requestedUnitCount, _percent);
        RecreateUnits();
        if (requestedCount > 0)
        {
            SetActiveUnitCount(requestedCount);
            setPercent(percent, false);
        }

        setUnitPos(true, true);
    }

    private protected override void UpdateSlotOffsets() =>
        RotateSlots(_rotatesFormation ? _rotation : Quaternion.Identity);

    private protected override bool CheckSpecialRotate()
    {
        if (Quaternion.Angle(_targetRotation, _rotation) < LargeRotationAngle)
            return false;

        _unitRotationSpeed = DefaultUnitRotationSpeed;
        _rotation = _targetRotation;
        UpdateSlotOffsets();
        _needsUnitRotation = false;

        // Assign slots from the center outward so that units don't have to cross the center.
        _freeSlotIndices.Clear();
        foreach (var info in ActiveUnits)
            _freeSlotIndices.Add(info.pos_id);
        _freeSlotIndices.Sort((a, b) => (_slotOffsets[a].LengthSquared(), a).CompareTo((_slotOffsets[b].LengthSquared(), b)));
        foreach (var info in ActiveUnits)
            TakeNearestSlot(info);

        // Each unit has to face the direction that its new slot defines.
        UpdateUnitRotate();
        return true;
    }

    private void TakeNearestSlot(UnitInfo info)
    {
        var (nearest, found) = (999f, 0);
        for (var i = 0; i < _freeSlotIndices.Count && i < MaxSlotCandidates; i++)
        {
            var distance = Vector3.Distance(_position + _slotOffsets[_freeSlotIndices[i]], info.unit.localPosition);
            if (distance >= nearest)
                continue;

            (nearest, found) = (distance, i);
            if (distance < SlotArrivalDistance)
                break;
        }

        info.pos_id = _freeSlotIndices[found];
        _freeSlotIndices.RemoveAt(found);
    }
}
