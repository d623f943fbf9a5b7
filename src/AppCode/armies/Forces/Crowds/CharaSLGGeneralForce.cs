using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>A general: an army of one figure, which stands on the last place of each formation.</summary>
[LuaVisible]
public sealed class CharaSLGGeneralForce : OneModelForce
{
    private const int FigureIndex = 1;

    private protected override UnitOwner Owner => UnitOwner.Generals;

    private protected override (int, int) WidestBlow => (0, 0);

    private ForcePosData Place => _template!.forms[(int)_formation][^1];

    /// <summary>Only remembered until he is made anew.</summary>
    public override void changeExtID(int ext_id)
    {
        if (ext_id == _extId)
            return;

        _extId = ext_id;
        Group(sortsFigures: false);
    }

    public override void changeFormType(FORM_TYPE form_type)
    {
        if (form_type == _formation || !CanStand(form_type))
            return;

        _formation = form_type;
        Group(sortsFigures: false);
    }

    /// <summary>One general is in every formation.</summary>
    public override void copyPos(int copyForm) => base.copyPos((int)_formation);

    /// <summary>Always plays once.</summary>
    public override void playAni(string ani_name, float ani_speed, int loop_time) => base.playAni(ani_name, ani_speed, 1);

    private protected override void CreateUnits(bool playIdleAni, bool isBigMap, bool instUnit)
    {
        (_playIdleAni, _isBigMap, _usesCrowds) = (playIdleAni, isBigMap, instUnit);
        _unitType = GetRealUnitType(UnitType.General);
        _template = CharaSLGForceDataMgr.instance.GetData(_extId)!;
        AddFigure(FigureIndex);
        _allUnits[0].unit.PlayIdleAni = false;
        Count = 1;
        Group(sortsFigures: false);
        StartWhole();
    }

    private protected override Quaternion FacingOf(UnitInfo info) => _rotation;

    /// <summary>A template without figures has no general to show either.</summary>
    private protected override int CountWhenShown() => _template!.unit_count[(int)_formation] == 0 ? 0 : CountFor(_percent);

    private protected override void Group(bool sortsFigures)
    {
        StartGroups(1);
        _placesByGroup[0].Add(Place);
        _placeOffsets = new Vector3[FigureIndex + 1];
        UpdatePlaceOffsets();
        _hasTurned = true;
    }

    private protected override UnitInfo FigureAt(int place) => _allUnits[0];

    private protected override void UpdatePlaceOffsets()
    {
        _placeOffsets[FigureIndex] = Vector3.Transform(Place.unit_pos, _rotation) * _scale;
        _needsUnitMove = true;
    }

    /// <summary>Straight back by the smaller distance, even when he is dead; but then he doesn't get up.</summary>
    private protected override void Hit(float min_dist, float max_dist, int widest, string? clip)
    {
        if (!_isVisible || Count == 0)
            return;

        var info = _allUnits[0];
        Halt(info);
        ThrowBack(info, min_dist, min_dist, 0);
        if (clip != null && !info.is_die)
            PlayThenStand(info, clip);
    }
}
