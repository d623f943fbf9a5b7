using System.Runtime.InteropServices;
using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>An army whose figures stand on the places of a formation.</summary>
public abstract class FormationForce : CharaSLGForce
{
    private protected SLGForceData? _template;

    /// <summary>The places' offsets from the army's middle, and their turns in degrees, as the army looks now.</summary>
    private protected Vector3[] _placeOffsets = [];
    private protected Vector3[] _placeAngles = [];
    private protected UnitType _unitType;

    private protected static GameRandom Random => Engine.Current.Random;

    /// <summary>How many figures the army has now; those after them are hidden.</summary>
    private protected int Count { get; set; }

    /// <summary>The figures that the army has now.</summary>
    private protected ReadOnlySpan<UnitInfo> Units => CollectionsMarshal.AsSpan(_allUnits)[..Count];

    /// <summary>The places of the present formation, as it was when the army took it; the last one is the general's.</summary>
    private protected ForcePosData[] Places { get; private set; } = [];

    private protected abstract UnitOwner Owner { get; }

    /// <summary>Whether a figure that is put on its place looks there at once.</summary>
    private protected virtual bool TurnsWhenPlaced => false;

    public override void SetScale(float scale)
    {
        _scale = scale;
        UpdatePlaceOffsets();
        foreach (var info in _allUnits)
            info.unit.scale = scale;
        setUnitPos(true, true);
        _needsUnitMove = false;
    }

    public override void setUnitPos(bool force_pos, bool setAni)
    {
        if (_hasTurned)
            UpdatePlaceOffsets();
        if (!force_pos || !_isVisible)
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
        GetUseUnitRotate() ? _rotation * Quaternion.Euler(_placeAngles[info.pos_id]) : _rotation;

    private protected Vector3 PlaceOf(UnitInfo info) => _position + _placeOffsets[info.pos_id];

    /// <summary>Ends a figure's way, and nothing else that it does.</summary>
    private protected static void Halt(UnitInfo info)
    {
        if (info.unit.IsMove())
            info.unit.StopMove();
    }

    private protected static void PlayThenStand(UnitInfo info, string clip) => info.unit.PlayAni(clip, 1, "stand", 1, null);

    private protected override void CreateUnits(bool playIdleAni, bool isBigMap, bool instUnit)
    {
        (_playIdleAni, _isBigMap, _usesCrowds) = (playIdleAni, isBigMap, instUnit);
        _unitType = GetRealUnitType(UnitType.Unit);

        // An editor may have removed the template of an army that is made anew.
        _template = CharaSLGForceDataMgr.instance.GetData(_extId) ?? _template!;
        for (var i = 0; i < _template.unit_count[(int)_formation]; i++)
            AddFigure(i);
        Count = _allUnits.Count;
    }

    private protected override void DisposeUnits()
    {
        foreach (var info in _allUnits)
            CharaSLGUnitMgr.instance.RemoveUnit(Owner, info.unit.uni_id, _unitType);
        _allUnits.Clear();
        Count = 0;
    }

    private protected void AddFigure(int index)
    {
        var unit = CharaSLGUnitMgr.instance.AddUnit(
            Owner, (ulong)(_uid * 100 + index), ModelOf(index), _parent, _layerName, _wantsRealShadow, _unitType, _isBigMap);
        unit.PlayIdleAni = _playIdleAni;
        unit.tex_index = _textureId;
        unit.scale = _scale;
        unit.SetActive(_isVisible);
        _allUnits.Add(new UnitInfo(index, unit));
    }

    /// <summary>Takes over the places of the present formation.</summary>
    private protected void TakePlaces()
    {
        // An editor may have laid it out for fewer figures meanwhile.
        var places = _template!.forms[(int)_formation];
        if (places.Length > _allUnits.Count)
            Places = places;

        (_placeOffsets, _placeAngles) = (new Vector3[Places.Length], new Vector3[Places.Length]);
        UpdatePlaceOffsets();
        _hasTurned = true;
        _needsUnitMove = true;
    }

    private protected virtual void UpdatePlaceOffsets() => SetOffsets(_rotation);

    /// <param name="turn">How the formation is turned.</param>
    private protected void SetOffsets(Quaternion turn)
    {
        for (var i = 0; i < _placeOffsets.Length; i++)
        {
            var place = Places[i];
            _placeOffsets[i] = Vector3.Transform(place.unit_pos, turn) * _scale;
            _placeAngles[i] = Vector3.Transform(place.unit_dir, _rotation);
        }

        _needsUnitMove = true;
    }
}
