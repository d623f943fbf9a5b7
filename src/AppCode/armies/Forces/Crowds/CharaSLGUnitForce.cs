using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>An army of soldiers of one model.</summary>
[LuaVisible]
public sealed class CharaSLGUnitForce : OneModelForce
{
    /// <summary>From so many degrees on the formation turns at once, and each soldier takes the nearest place.</summary>
    private const float LargeTurn = 60;
    private const float SamePlace = 0.1f;
    private const int Candidates = 5;

    private readonly List<int> _freePlaces = [];

    /// <summary>How many figures the scripts want in every formation; 0: as many as the template says.</summary>
    private int _wantedCount;

    private protected override UnitOwner Owner => UnitOwner.Soldiers;

    private protected override bool SortsFigures => true;

    private protected override bool TurnsWhenPlaced => true;

    private protected override (int, int) WidestBlow => (30, 0);

    /// <summary>Lets only the first so many take part in every formation; 0: as many as the template says.</summary>
    public void setUnitCount(int n)
    {
        if (n < 0)
            return;

        _wantedCount = n;
        SetCount(n == 0 ? _allUnits.Count : n);
    }

    public override void changeExtID(int ext_id)
    {
        if (ext_id == _extId || gameObject == null || CharaSLGForceDataMgr.instance.GetSoundData(ext_id, _formation) == null)
            return;

        // A turn goes on, but what only the figures have turned to is no turn of the army.
        if (!_hasTurned)
            _targetRotation = _rotation;
        (_extId, _wantedCount) = (ext_id, 0);
        Recreate();
        setUnitPos(true, true);
    }

    public override void changeFormType(FORM_TYPE form_type)
    {
        if (form_type == _formation || !CanStand(form_type))
            return;

        var isOtherCount = _template!.unit_count[(int)form_type] != _allUnits.Count;
        _formation = form_type;
        if (!isOtherCount)
        {
            Group(sortsFigures: false);
            return;
        }

        var percent = _percent;
        Recreate();
        if (_wantedCount > 0)
        {
            SetCount(_wantedCount);
            setPercent(percent, false);
        }

        setUnitPos(true, true);
    }

    /// <summary>With a count that scripts have set, all formations have as many figures.</summary>
    public override void copyPos(int copyForm) => base.copyPos(_wantedCount > 0 ? (int)_formation : copyForm);

    private protected override void UpdatePlaceOffsets() =>
        SetOffsets(_turnsFormation ? _rotation : Quaternion.Identity);

    private protected override bool CheckSpecialRotate()
    {
        if (Quaternion.Angle(_targetRotation, _rotation) < LargeTurn)
            return false;

        _unitRotationSpeed = 10;
        _rotation = _targetRotation;
        UpdatePlaceOffsets();
        _hasTurned = false;

        // From the middle outwards, so that those in front of it need not cross it.
        _freePlaces.Clear();
        foreach (var info in Units)
            _freePlaces.Add(info.pos_id);
        _freePlaces.Sort((a, b) => (_placeOffsets[a].LengthSquared(), a).CompareTo((_placeOffsets[b].LengthSquared(), b)));
        foreach (var info in Units)
            TakeNearestPlace(info);

        // Each may look as his new place says.
        UpdateUnitRotate();
        return true;
    }

    private void TakeNearestPlace(UnitInfo info)
    {
        var (nearest, found) = (999f, 0);
        for (var i = 0; i < _freePlaces.Count && i < Candidates; i++)
        {
            var distance = Vector3.Distance(_position + _placeOffsets[_freePlaces[i]], info.unit.localPosition);
            if (distance >= nearest)
                continue;

            (nearest, found) = (distance, i);
            if (distance < SamePlace)
                break;
        }

        info.pos_id = _freePlaces[found];
        _freePlaces.RemoveAt(found);
    }
}
