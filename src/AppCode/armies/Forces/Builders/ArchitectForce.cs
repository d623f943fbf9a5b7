using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>A crew of builders. They work and walk around the army's position on their own and ignore orders.</summary>
public abstract class ArchitectForce : FormationForce
{
    private const float BuilderSpeed = 0.5f;

    /// <summary>The index of the large crew's first soldier. Soldiers play idle clips, unlike builders and the general.</summary>
    private const int FirstSoldierIndex = 3;

    /// <summary>The index of the large crew's general, who comes after the soldiers.</summary>
    private protected const int GeneralIndex = 5;

    private int _architectModelId;
    private int _soldierModelId;
    private int _generalModelId;

    /// <summary>Whether the units have started to work. Moving them to their slots interrupts the work.</summary>
    private bool _hasWorkBegun;

    private protected override ArmyType Type => ArmyType.Builders;

    /// <summary>The initial rotation of each unit, in degrees relative to the army.</summary>
    private protected abstract float[] InitialFacings { get; }

    internal void createForce(
        long uid, int architect_id, int soldier_id, int general_id, int tex_id, int ext_id, string prefix, bool bigMap, bool instUnit)
    {
        (_architectModelId, _soldierModelId, _generalModelId) = (architect_id, soldier_id, general_id);
        createForce(uid, architect_id, tex_id, ext_id, false, prefix, false, bigMap, instUnit);
    }

    /// <summary>Whether a template has as many units as the crew.</summary>
    internal bool MatchesCrewSize(SLGForceData data) => data.unit_count[(int)FORM_TYPE.FORM_NORMAL] == InitialFacings.Length;

    public override int getLivingUnit() => Count;

    public override void setUnitPos(bool force_pos, bool setAni)
    {
        base.setUnitPos(force_pos, setAni);
        _hasWorkBegun &= !force_pos;
    }

    private protected override void CreateUnits(bool playIdleAni, bool isBigMap, bool useInstancing)
    {
        base.CreateUnits(playIdleAni, isBigMap, useInstancing);
        _unitsRoam = true;
        foreach (var info in ActiveUnits)
            info.unit.SetMoveSpeed(BuilderSpeed);
        for (var i = FirstSoldierIndex; i < Count - 1; i++)
            _allUnits[i].unit.PlayIdleAni = true;
        ApplyTemplateSlots();
    }

    private protected override int GetModelId(int unitIndex) =>
        unitIndex < FirstSoldierIndex ? _architectModelId : unitIndex < GeneralIndex ? _soldierModelId : _generalModelId;

    private protected override bool UpdateUnitMove()
    {
        if (!_hasWorkBegun)
        {
            _hasWorkBegun = true;
            for (var i = 0; i < Count; i++)
                SetFacing(i, InitialFacings[i]);
            BeginWork();
        }

        StepWork();
        return true;
    }

    private protected abstract void BeginWork();

    private protected abstract void StepWork();

    /// <summary>Updates a builder who walks to a post, works there and then continues to the other post.</summary>
    private protected void StepPatrol(BuilderPatrol patrol)
    {
        if (patrol.State == PatrolState.Leaving)
        {
            patrol.State = PatrolState.Busy;
            WalkToPost(patrol);
        }
        else if (patrol.State == PatrolState.Arrived)
        {
            patrol.State = PatrolState.Busy;
            SetFacing(patrol.BuilderIndex, patrol.CurrentPost.Facing);
            _allUnits[patrol.BuilderIndex].unit.PlayAni(patrol.CurrentPost.ClipName, 1, "stand", Random.Range(5, 15), patrol.SwitchPosts);
        }
    }

    /// <param name="degrees">Relative to the army's direction.</param>
    private protected void SetFacing(int unitIndex, float degrees) =>
        _allUnits[unitIndex].unit.localEulerAngles = _rotation.ToEuler() + new Vector3(0, degrees, 0);

    private protected void WalkToPost(BuilderPatrol patrol)
    {
        var unit = _allUnits[patrol.BuilderIndex].unit;
        var target = Vector3.Transform(patrol.CurrentPost.LocalPosition, _rotation) + _position;
        unit.SetDesRotation(target, 0);
        unit.GotoPosition(target, true, static patrol => ((BuilderPatrol)patrol!).State = PatrolState.Arrived, patrol);
    }

    private protected void PlayStandClip(int unitIndex) => PlayThenStand(_allUnits[unitIndex], "stand");

    private protected void LoopWorkClip(int unitIndex, string clipName) => _allUnits[unitIndex].unit.PlayAni(clipName, 1, "stand", 0, null);
}
