using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>An army of soldiers with the same model.</summary>
[LuaVisible]
public sealed class CharaSLGUnitForce : SingleModelForce
{
    /// <summary>Minimum angle, in degrees, at which the formation turns immediately and each soldier takes the nearest slot.</summary>
    private const float LargeRotationAngle = 60;

    private const float ArrivedAtSlotDistance = 0.1f;
    private const int MaxSlotCandidates = 5;

    private readonly List<int> _freeSlots = [];

    /// <summary>The number of units in every formation, as set by the scripts; 0 for the template's number.</summary>
    private int _requestedCount;

    private protected override UnitOwner Owner => UnitOwner.Soldiers;

    private protected override bool SortsUnits => true;

    private protected override bool RotatesWhenPlaced => true;

    private protected override (int, int) MaxKnockbackAngles => (30, 0);

    /// <summary>Limits the number of active units in every formation. 0 activates all units of the template.</summary>
    public void setUnitCount(int n)
    {
        if (n < 0)
            return;

        _requestedCount = n;
        SetCount(n == 0 ? _allUnits.Count : n);
    }

    public override void changeExtID(int ext_id)
    {
        if (ext_id == _extId || gameObject == null || CharaSLGForceDataMgr.instance.GetValidData(ext_id, _formation) == null)
            return;

        // If only the units were turned, reset the target. Otherwise the army would turn toward it once the units are created again.
        if (!_needsUnitRotation)
            _targetRotation = _rotation;
        (_extId, _requestedCount) = (ext_id, 0);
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
            GroupSlots(sortsUnits: false);
            return;
        }

        var percent = _percent;
        RecreateUnits();
        if (_requestedCount > 0)
        {
            SetCount(_requestedCount);
            setPercent(percent, false);
        }

        setUnitPos(true, true);
    }

    /// <summary>If the scripts have set the number of units, all formations have the same number.</summary>
    public override void copyPos(int copyForm) => base.copyPos(_requestedCount > 0 ? (int)_formation : copyForm);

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
        _freeSlots.Clear();
        foreach (var info in Units)
            _freeSlots.Add(info.pos_id);
        _freeSlots.Sort((a, b) => (_slotOffsets[a].LengthSquared(), a).CompareTo((_slotOffsets[b].LengthSquared(), b)));
        foreach (var info in Units)
            TakeNearestSlot(info);

        // Each unit has to face the direction that its new slot defines.
        UpdateUnitRotate();
        return true;
    }

    private void TakeNearestSlot(UnitInfo info)
    {
        var (nearest, found) = (999f, 0);
        for (var i = 0; i < _freeSlots.Count && i < MaxSlotCandidates; i++)
        {
            var distance = Vector3.Distance(_position + _slotOffsets[_freeSlots[i]], info.unit.localPosition);
            if (distance >= nearest)
                continue;

            (nearest, found) = (distance, i);
            if (distance < ArrivedAtSlotDistance)
                break;
        }

        info.pos_id = _freeSlots[found];
        _freeSlots.RemoveAt(found);
    }
}
