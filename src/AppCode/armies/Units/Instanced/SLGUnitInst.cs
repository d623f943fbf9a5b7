namespace GameEngine.CharaSLG;

/// <summary>
/// A unit that is drawn with instancing. It has no object in the scene, only a matrix and shader properties in the lists of its model.
/// </summary>
public sealed class SLGUnitInst : SLGUnitBase
{
    /// <summary>Hidden units are drawn far outside the view.</summary>
    private static readonly Matrix4x4 s_hiddenMatrix = Matrix4x4.CreateTranslation(-10000, -10000, -10000);

    private ModelInstInfo? _instancedModel;
    private int _instanceIndex = -1;
    private UnitShaderData _shaderValues;
    private Quaternion _meshRotation = Quaternion.Identity;
    private float _meshScale = 1;
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Matrix4x4 _matrix;
    private bool _isMatrixDirty = true;
    private Transform? _parent;
    private bool _isParentVisible = true;
    private Matrix4x4 _parentMatrix = Matrix4x4.Identity;

    public override Vector3 localPosition
    {
        get => _localPosition;
        set
        {
            _localPosition = value;
            MarkMoved();
        }
    }

    public override Vector3 forward
    {
        get => Vector3.Transform(Vector3.UnitZ, _localRotation);
        set => localRotation = Quaternion.LookRotation(value);
    }

    public override Quaternion localRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = value;
            MarkMoved();
        }
    }

    public override Vector3 localEulerAngles
    {
        get => _localRotation.ToEuler();
        set => localRotation = Quaternion.Euler(value);
    }

    public override string name { get; set; } = "";

    /// <summary>
    /// Setting another ID detaches the unit from the old model's instances. The manager then adds it to those of the new model.
    /// </summary>
    public override int model_id
    {
        get => _model_id;
        set
        {
            if (_model_id != 0 && _model_id == value)
                return;

            _model_id = value;
            ResetClip();
            Unbind();
        }
    }

    public override float scale
    {
        get => _scale;
        set
        {
            _scale = value;
            MarkMoved();
        }
    }

    public override void Init() => SetMoveSpeed(DEFAULT_MOVE_SPEED);

    public override void Dispose()
    {
        if (_is_dispose)
            return;

        _is_dispose = true;
        EndAlphaFade();
        _is_active = false;
    }

    public override void Update(float elapsedTime)
    {
        if (_is_dispose)
            return;

        DetectParentChange();
        updateMove(elapsedTime);
        updateRot(elapsedTime);
        if (_isMatrixDirty && _instancedModel != null)
            _instancedModel.SetUnitTransform(_instanceIndex, GetWorldMatrix(), _meshScale);

        if (!_is_active)
            return;

        updateAlpha(elapsedTime);
        if (CheckBlockChange() && _instancedModel != null)
            _instancedModel.SetShaderValues(_instanceIndex, GetShaderValues());
    }

    /// <summary>Assigns the unit to an index in the lists of its model.</summary>
    internal void BindInstInfo(ModelInstInfo inst_info, int index, SLGUnitInstRenderer renderer)
    {
        (_instancedModel, _instanceIndex) = (inst_info, index);
        _meshRotation = Quaternion.Euler(renderer.org_euler);
        _meshScale = renderer.scale;
        _isMatrixDirty = true;
        CheckBlockChange();
        inst_info.SetUnitTransform(index, GetWorldMatrix(), _meshScale);
        inst_info.SetShaderValues(index, GetShaderValues());
    }

    /// <summary>Detaches the unit from the lists of its model. Until it is assigned again, it isn't drawn.</summary>
    internal void Unbind() => (_instancedModel, _instanceIndex) = (null, -1);

    internal void SetDirty() => _isMatrixDirty = true;

    public override void SetActive(bool is_active)
    {
        _isMatrixDirty |= _is_active != is_active;
        _is_active = is_active;
    }

    /// <summary>Only stores the layer, because instances are always drawn in the default layer.</summary>
    public override void SetLayer(int layer) => _layer = layer;

    public override void SetParent(Transform? parent)
    {
        _parent = parent;
        _isParentVisible = parent != null && parent.SceneObject.ActiveInHierarchy;
        _isMatrixDirty = true;
    }

    // These do nothing, because the shadows are drawn with instancing, too.
    public override void EnableRealShadowShader(bool enable_shader)
    {
    }

    public override void SetRealShadowInfo(bool use_real_shadow, bool enable_shader)
    {
    }

    public override void removeShadow()
    {
    }

    public override void createShadow()
    {
    }

    private void MarkMoved() => _isMatrixDirty |= _is_active;

    private void DetectParentChange()
    {
        if (_parent == null)
            return;

        var isVisible = _parent.SceneObject.ActiveInHierarchy;
        var matrix = _parent.LocalToWorld;
        if (_isParentVisible == isVisible && _parentMatrix == matrix)
            return;

        (_isParentVisible, _parentMatrix) = (isVisible, matrix);
        _isMatrixDirty = true;
    }

    private Matrix4x4 GetWorldMatrix()
    {
        if (!_isMatrixDirty)
            return _matrix;

        _isMatrixDirty = false;
        if (!_is_active || !_isParentVisible || (is_bigmap && !bigmap_visible))
            return _matrix = s_hiddenMatrix;

        _matrix = Matrix4x4.CreateScale(_scale * _meshScale) * Matrix4x4.CreateFromQuaternion(_localRotation * _meshRotation);
        _matrix.Translation = _localPosition;
        if (_parent != null)
            _matrix *= _parent.LocalToWorld;
        return _matrix;
    }

    private ref readonly UnitShaderData GetShaderValues()
    {
        if (aniData != null)
            _shaderValues.SetClip(aniData, _start_time);
        _shaderValues.TextureIndex = _tex_index;
        _shaderValues.Speed = _speed;
        _shaderValues.Alpha = _set_alpha_value;
        _shaderValues.IgnoresDayNight = is_bigmap ? 0 : 1;
        return ref _shaderValues;
    }
}
