using GameEngine.Utils;

namespace GameEngine.CharaSLG;

// The directions that the army and its units face.
public abstract partial class CharaSLGForce
{
    private const float MinDirectionLength = 0.001f;
    private const float NotRotating = -1;
    private protected const float DefaultUnitRotationSpeed = 10;

    /// <summary>Whether soldiers take new slots in a large rotation, instead of turning gradually with the formation.</summary>
    public bool needCheckSpecialRotate = true;

    /// <summary>
    /// A rotation nominally takes 1 / <c>rotationSpeed</c> seconds, whatever its angle. <see cref="AdvanceRotation"/> explains why it
    /// takes longer.
    /// </summary>
    public float rotationSpeed = 5;

    private protected Quaternion _rotation = Quaternion.Identity;
    private protected Quaternion _targetRotation = Quaternion.Identity;

    /// <summary>A unit's rotation takes 1 / <c>_unitRotationSpeed</c> seconds; 0 to turn immediately.</summary>
    private protected float _unitRotationSpeed = DefaultUnitRotationSpeed;

    /// <summary>Whether the units still have to follow a rotation of the army.</summary>
    private protected bool _needsUnitRotation;

    private protected bool _rotatesFormation = true;

    /// <summary>The progress of the current rotation from 0 to 1; -1 if there is none.</summary>
    private float _rotationProgress = NotRotating;

    private bool _usesSlotRotation;
    private bool _rotatesOnlyUnits;
    private Quaternion _unitRotation = Quaternion.Identity;

    public Quaternion getRotate() => _rotation;

    public Quaternion getUnitRotate() => _rotatesOnlyUnits ? _unitRotation : _rotation;

    /// <summary>Whether each unit faces the direction that its slot defines. This only applies while the army stands still.</summary>
    public bool GetUseUnitRotate() => _usesSlotRotation && !_isMoving;

    public void SetUseUnitRotate(bool use_unit_rotate) => _usesSlotRotation = use_unit_rotate;

    /// <summary>Sets whether the formation turns with the army.</summary>
    public void SetCalcUnitPosAfterRotate(bool calc) => _rotatesFormation = calc;

    /// <summary>Makes the army face a direction immediately.</summary>
    public void setRotation(Vector3 dir)
    {
        if (!TryFaceImmediately(dir, 0))
            return;

        setUnitPos(true, true);

        // If the callback at the end of a move calls this, some units may still have to walk to their slots.
        _needsUnitMove = _isMoving;
    }

    /// <summary>Turns the army after a move. The units walk to their new slots.</summary>
    /// <param name="reOrderUnit">Whether units take the nearest slots after a large rotation. If so, small rotations are ignored.</param>
    public void setStopMoveRotation(Vector3 dir, bool reOrderUnit)
    {
        if (!reOrderUnit)
            TryFaceImmediately(dir, DefaultUnitRotationSpeed);
        else if (dir.Length() > MinDirectionLength)
            _targetRotation = Quaternion.LookRotation(dir);

        _unitRotationSpeed = DefaultUnitRotationSpeed;
        _needsUnitRotation = true;
        setUnitPos(false, true);
        _needsUnitMove = true;
    }

    /// <summary>Starts turning to face a direction.</summary>
    /// <param name="update_unit_pos">Whether to turn the army as a whole. Otherwise each unit turns in its slot.</param>
    public void dirTo(Vector3 dir, bool update_unit_pos)
    {
        if (dir.Length() <= MinDirectionLength)
            return;

        _targetRotation = Quaternion.LookRotation(dir);
        RotateTo(_targetRotation, update_unit_pos);
    }

    public void dirToPos(Vector3 target, bool update_unit_pos) => dirTo((target - _position) with { Y = 0 }, update_unit_pos);

    /// <param name="angles">Euler angles in degrees.</param>
    public void LocalEulerAngles(Vector3 angles, bool update_unit_pos)
    {
        _rotation = _targetRotation = Quaternion.Euler(angles);
        RotateTo(_rotation, update_unit_pos);
    }

    private protected void BeginRotation()
    {
        _rotationProgress = 0;
        _unitRotationSpeed = DefaultUnitRotationSpeed;
        _needsUnitRotation = true;
    }

    private void RotateTo(Quaternion facing, bool rotateWholeArmy)
    {
        _unitRotationSpeed = DefaultUnitRotationSpeed;
        _rotatesOnlyUnits = !rotateWholeArmy;
        if (rotateWholeArmy)
        {
            BeginRotation();
            return;
        }

        _unitRotation = facing;
        setUnitRotation(facing);
    }

    /// <summary>Returns false if the direction has no length.</summary>
    private bool TryFaceImmediately(Vector3 dir, float unitRotationSpeed)
    {
        if (dir.Length() <= MinDirectionLength)
            return false;

        _rotation = _targetRotation = Quaternion.LookRotation(dir);
        if (gameObject != null)
            gameObject.Transform.Rotation = _rotation;
        _unitRotationSpeed = unitRotationSpeed;
        _needsUnitRotation = true;
        return true;
    }

    private void StepRotation()
    {
        if (!_needsUnitRotation)
            return;

        if (!needCheckSpecialRotate || !CheckSpecialRotate())
        {
            if (_rotationProgress != NotRotating)
                AdvanceRotation();
            UpdateUnitRotate();
            _needsUnitRotation = _rotationProgress != NotRotating;
        }

        if (gameObject != null)
            gameObject.Transform.Rotation = _rotation;
        else
            GameLogger.Error("CharaSlgForce.UpdateUnit=>this.gameObject is null");
    }

    private void AdvanceRotation()
    {
        // Adds the time of one frame, although there are only ten steps per second. So armies turn more slowly than specified, but the
        // scripts rely on this.
        _rotationProgress += rotationSpeed * Engine.Current.Clock.DeltaTime;
        if (_rotationProgress >= 1 || _rotation == _targetRotation)
        {
            _rotation = _targetRotation;
            _rotationProgress = NotRotating;
            return;
        }

        _rotation = Quaternion.Lerp(_rotation, _targetRotation, _rotationProgress);
    }
}
