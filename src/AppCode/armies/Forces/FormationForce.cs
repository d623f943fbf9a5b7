using System.Runtime.InteropServices;
using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>An army whose figures stand on the places of a formation.</summary>
public abstract class FormationForce : CharaSLGForce
{
    private protected SLGForceData? _force_data;

    /// <summary>The places' offsets from the army's middle, and their turns in degrees, as the army looks now.</summary>
    private protected Vector3[] _trans_pos = [];
    private protected Vector3[] _trans_rotate = [];
    private protected UnitType _unit_type;

    private protected static GameRandom Random => Engine.Current.Random;

    /// <summary>How many figures the army has now; those after them are hidden.</summary>
    private protected int Count { get; set; }

    /// <summary>The figures that the army has now.</summary>
    private protected ReadOnlySpan<UnitInfo> Units => CollectionsMarshal.AsSpan(_unit_info_list)[..Count];

    /// <summary>The places of the present formation, as it was when the army took it; the last one is the general's.</summary>
    private protected ForcePosData[] Places { get; private set; } = [];

    private protected abstract UnitOwner Owner { get; }

    /// <summary>Whether a figure that is put on its place looks there at once.</summary>
    private protected virtual bool TurnsWhenPlaced => false;

    public override void SetScale(float scale)
    {
        _scale = scale;
        CalcTransPos();
        foreach (var info in _unit_info_list)
            info.unit.scale = scale;
        setUnitPos(true, true);
        _calc_unit_move = false;
    }

    public override void setUnitPos(bool force_pos, bool setAni)
    {
        if (_rotation_change)
            CalcTransPos();
        if (!force_pos || !_is_visible)
            return;

        var isMoving = GetIsMoving();
        foreach (var info in Units)
        {
            // Else he would go on to where he was sent before.
            if (!isMoving)
                Halt(info);
            info.fly_time = 0;
            info.unit.localPosition = PlaceOf(info);
            if (TurnsWhenPlaced)
                info.unit.SetDesRotation(FacingOf(info), 0);
            if (setAni && !info.is_die && !info.unit.IsAttackAni() && !(isMoving && info.unit.IsMoveAni()))
                PlayThenStand(info, "stand");
        }
    }

    private protected abstract int ModelOf(int index);

    /// <summary>How a figure looks: as the army, or as its place says.</summary>
    private protected virtual Quaternion FacingOf(UnitInfo info) =>
        GetUseUnitRotate() ? _force_rotation * Quaternion.Euler(_trans_rotate[info.pos_id]) : _force_rotation;

    private protected Vector3 PlaceOf(UnitInfo info) => _force_cur_pos + _trans_pos[info.pos_id];

    /// <summary>Ends a figure's way, and nothing else that it does.</summary>
    private protected static void Halt(UnitInfo info)
    {
        if (info.unit.IsMove())
            info.unit.StopMove();
    }

    private protected static void PlayThenStand(UnitInfo info, string clip) => info.unit.PlayAni(clip, 1, "stand", 1, null);

    private protected override void createUnit(bool playIdleAni, bool isBigMap, bool instUnit)
    {
        (_playIdleAni, _isBigMap, _instUnit) = (playIdleAni, isBigMap, instUnit);
        _unit_type = GetRealUnitType(UnitType.Unit);

        // An editor may have removed the template of an army that is made anew.
        _force_data = CharaSLGForceDataMgr.instance.GetData(_ext_id) ?? _force_data!;
        for (var i = 0; i < _force_data.unit_count[(int)_form_type]; i++)
            AddFigure(i);
        Count = _unit_info_list.Count;
    }

    private protected override void disposeUnit()
    {
        foreach (var info in _unit_info_list)
            CharaSLGUnitMgr.instance.RemoveUnit(Owner, info.unit.uni_id, _unit_type);
        _unit_info_list.Clear();
        Count = 0;
    }

    private protected void AddFigure(int index)
    {
        var unit = CharaSLGUnitMgr.instance.AddUnit(
            Owner, (ulong)(_uid * 100 + index), ModelOf(index), parent, layer, _use_real_shadow, _unit_type, _isBigMap);
        unit.PlayIdleAni = _playIdleAni;
        unit.tex_index = _tex_id;
        unit.scale = _scale;
        unit.SetActive(_is_visible);
        _unit_info_list.Add(new UnitInfo(index, unit));
    }

    /// <summary>Takes over the places of the present formation.</summary>
    private protected void TakePlaces()
    {
        // An editor may have laid it out for fewer figures meanwhile.
        var places = _force_data!.forms[(int)_form_type];
        if (places.Length > _unit_info_list.Count)
            Places = places;

        (_trans_pos, _trans_rotate) = (new Vector3[Places.Length], new Vector3[Places.Length]);
        CalcTransPos();
        _rotation_change = true;
        _calc_unit_move = true;
    }

    private protected virtual void CalcTransPos() => SetOffsets(_force_rotation);

    /// <param name="turn">How the formation is turned.</param>
    private protected void SetOffsets(Quaternion turn)
    {
        for (var i = 0; i < _trans_pos.Length; i++)
        {
            var place = Places[i];
            _trans_pos[i] = Vector3.Transform(place.unit_pos, turn) * _scale;
            _trans_rotate[i] = Vector3.Transform(place.unit_dir, _force_rotation);
        }

        _calc_unit_move = true;
    }
}
