using System.Runtime.InteropServices;
using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>An army whose units stand in the slots of a formation.</summary>
public abstract class FormationForce : CharaSLGForce
{
    private protected SLGForceData? _template;

    /// <summary>Each slot's offset from the army's center, after the army's rotation.</summary>
    private protected Vector3[] _slotOffsets = [];

    /// <summary>Each slot's rotation in degrees, relative to the army's.</summary>
    private protected Vector3[] _slotAngles = [];

    private protected UnitType _unitType;

    private protected static GameRandom Random => Engine.Current.Random;

    /// <summary>The number of active units. The remaining units are hidden.</summary>
    private protected int Count { get; set; }

    private protected ReadOnlySpan<UnitInfo> ActiveUnits => CollectionsMarshal.AsSpan(_allUnits)[..Count];

    /// <summary>The formation's slots as of the last <see cref="ApplyTemplateSlots"/>. The general's slot is last.</summary>
    private protected ForcePosData[] Slots { get; private set; } = [];

    private protected abstract ArmyType Type { get; }

    /// <summary>Whether units that are moved to their slots also turn immediately.</summary>
    private protected virtual bool RotatesWhenPlaced => false;

    public override void SetScale(float scale)
    {
        _scale = scale;
        UpdateSlotOffsets();
        foreach (var info in _allUnits)
            info.unit.scale = scale;
        setUnitPos(true, true);
        _needsUnitMove = false;
    }

    public override void setUnitPos(bool force_pos, bool setAni)
    {
        if (_needsUnitRotation)
            UpdateSlotOffsets();
        if (!force_pos || !_isVisible)
            return;

        var isMoving = GetIsMoving();
        foreach (var info in ActiveUnits)
        {
            // Stop the unit. Otherwise it would continue to its previous destination.
            if (!isMoving)
                Halt(info);
            info.fly_time = 0;
            info.unit.localPosition = GetSlotPosition(info);
            if (RotatesWhenPlaced)
                info.unit.SetDesRotation(GetUnitRotation(info), 0);
            if (setAni && !info.is_die && !info.unit.IsAttackAni() && !(isMoving && info.unit.IsMoveAni()))
                PlayThenStand(info, "stand");
        }
    }

    private protected abstract int GetModelId(int unitIndex);

    /// <summary>The rotation of a unit: the army's, or the one that the unit's slot defines.</summary>
    private protected virtual Quaternion GetUnitRotation(UnitInfo info) =>
        GetUseUnitRotate() ? _rotation * Quaternion.Euler(_slotAngles[info.pos_id]) : _rotation;

    private protected Vector3 GetSlotPosition(UnitInfo info) => _position + _slotOffsets[info.pos_id];

    /// <summary>Stops a unit's movement, but not its other actions.</summary>
    private protected static void Halt(UnitInfo info)
    {
        if (info.unit.IsMove())
            info.unit.StopMove();
    }

    private protected static void PlayThenStand(UnitInfo info, string clipName) => info.unit.PlayAni(clipName, 1, "stand", 1, null);

    private protected override void CreateUnits(bool playIdleAni, bool isBigMap, bool useInstancing)
    {
        (_playIdleAni, _isBigMap, _usesInstancing) = (playIdleAni, isBigMap, useInstancing);
        _unitType = GetRealUnitType(UnitType.Unit);

        // If the army is created again and its template has been deleted in the meantime, keep the old one.
        _template = CharaSLGForceDataMgr.instance.GetData(_extId) ?? _template!;
        for (var i = 0; i < _template.unit_count[(int)_formation]; i++)
            AddUnit(i);
        Count = _allUnits.Count;
    }

    private protected override void DisposeUnits()
    {
        foreach (var info in _allUnits)
            CharaSLGUnitMgr.instance.RemoveUnit(Type, info.unit.uni_id, _unitType);
        _allUnits.Clear();
        Count = 0;
    }

    private protected void AddUnit(int index)
    {
        var unit = CharaSLGUnitMgr.instance.AddUnit(
            Type, (ulong)GetUnitUid(index), GetModelId(index), _parent, _layerName, _usesRealShadow, _unitType, _isBigMap);
        unit.PlayIdleAni = _playIdleAni;
        unit.tex_index = _textureId;
        unit.scale = _scale;
        unit.SetActive(_isVisible);
        _allUnits.Add(new UnitInfo(index, unit));
    }

    /// <summary>Reads the slots of the current formation from the template.</summary>
    private protected void ApplyTemplateSlots()
    {
        // Keep the previous slots if the template has been edited and now has too few for the units.
        var slots = _template!.forms[(int)_formation];
        if (slots.Length > _allUnits.Count)
            Slots = slots;

        (_slotOffsets, _slotAngles) = (new Vector3[Slots.Length], new Vector3[Slots.Length]);
        UpdateSlotOffsets();
        _needsUnitRotation = true;
        _needsUnitMove = true;
    }

    private protected virtual void UpdateSlotOffsets() => RotateSlots(_rotation);

    private protected void RotateSlots(Quaternion formationRotation)
    {
        for (var i = 0; i < _slotOffsets.Length; i++)
        {
            var slot = Slots[i];
            _slotOffsets[i] = Vector3.Transform(slot.unit_pos, formationRotation) * _scale;
            _slotAngles[i] = Vector3.Transform(slot.unit_dir, _rotation);
        }

        _needsUnitMove = true;
    }
}
