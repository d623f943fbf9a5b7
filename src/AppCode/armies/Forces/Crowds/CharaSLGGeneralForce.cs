using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>A general: an army of one figure, which stands on the last place of each formation.</summary>
[LuaVisible]
public sealed class CharaSLGGeneralForce : OneModelForce
{
    private const int Number = 1;

    private protected override UnitOwner Owner => UnitOwner.Generals;

    private protected override (int, int) WidestBlow => (0, 0);

    private ForcePosData Place => _force_data!.forms[(int)_form_type][^1];

    /// <summary>Only remembered until he is made anew.</summary>
    public override void changeExtID(int ext_id)
    {
        if (ext_id == _ext_id)
            return;

        _ext_id = ext_id;
        Group(sortsFigures: false);
    }

    public override void changeFormType(FORM_TYPE form_type)
    {
        if (form_type == _form_type || !CanStand(form_type))
            return;

        _form_type = form_type;
        Group(sortsFigures: false);
    }

    public override void copyPos(int copyForm) => Group(sortsFigures: false);

    /// <summary>Always plays once.</summary>
    public override void playAni(string ani_name, float ani_speed, int loop_time) => base.playAni(ani_name, ani_speed, 1);

    private protected override void createUnit(bool playIdleAni, bool isBigMap, bool instUnit)
    {
        (_playIdleAni, _isBigMap, _instUnit) = (playIdleAni, isBigMap, instUnit);
        _unit_type = GetRealUnitType(UnitType.General);
        _force_data = CharaSLGForceDataMgr.instance.GetData(_ext_id)!;
        AddFigure(Number);
        _unit_info_list[0].unit.PlayIdleAni = false;
        Count = 1;
        Group(sortsFigures: false);
        StartWhole();
    }

    private protected override Quaternion FacingOf(UnitInfo info) => _force_rotation;

    /// <summary>A template without figures has no general to show either.</summary>
    private protected override int CountWhenShown() => _force_data!.unit_count[(int)_form_type] == 0 ? 0 : CountFor(_percent);

    private protected override void Group(bool sortsFigures)
    {
        StartGroups(1);
        _group_pos_list[0].Add(Place);
        _trans_pos = new Vector3[Number + 1];
        CalcTransPos();
        _rotation_change = true;
    }

    private protected override UnitInfo FigureAt(int place) => _unit_info_list[0];

    private protected override void CalcTransPos()
    {
        _trans_pos[Number] = Vector3.Transform(Place.unit_pos, _force_rotation) * _scale;
        _calc_unit_move = true;
    }

    /// <summary>Straight back by the smaller distance, even when he is dead; but then he doesn't get up.</summary>
    private protected override void Hit(float min_dist, float max_dist, int widest, string? clip)
    {
        if (!_is_visible || Count == 0)
            return;

        var info = _unit_info_list[0];
        Halt(info);
        ThrowBack(info, min_dist, min_dist, 0);
        if (clip != null && !info.is_die)
            PlayThenStand(info, clip);
    }
}
