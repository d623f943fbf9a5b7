using System.Runtime.InteropServices;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>Draws all units with the same model, and their shadows, with instancing.</summary>
internal sealed class ModelInstInfo(int model_id)
{
    /// <summary>Maximum number of units. Further ones aren't drawn.</summary>
    private const int MaxUnits = 1000;

    /// <summary>
    /// The far mesh is drawn if there are at least this many units, each at most <see cref="MaxFarMeshPixelHeight"/> pixels high.
    /// </summary>
    private const int MinUnitsForFarMesh = 200;
    private const float MaxFarMeshPixelHeight = 48;

    /// <summary>The number of clean-ups after which a model without units is released.</summary>
    private const int MaxUnusedCleanups = 3;

    private readonly Dictionary<(ArmyType, ulong), SLGUnitInst> _units = [];
    private readonly InstancedModel _unitModel = new("Inst");
    private readonly InstancedModel _shadowModel = new("InstShadow");
    private readonly InstanceProperties _instanceProperties = new();
    private readonly List<Matrix4x4> _unitTransforms = [];
    private readonly List<Matrix4x4> _shadowTransforms = [];
    private Matrix4x4 _localShadowTransform;
    private bool _needsRebuild;
    private int _cleanupCountAtRebuild;

    public void Add((ArmyType, ulong) key, SLGUnitInst unit)
    {
        _units[key] = unit;
        _needsRebuild = true;
    }

    public void Remove((ArmyType, ulong) key) => _needsRebuild |= _units.Remove(key);

    public void Clear()
    {
        _units.Clear();
        _needsRebuild = true;
    }

    /// <param name="hasBigMapVisibilityChanged">Whether the overview map was shown or hidden.</param>
    public void Update(float elapsedTime, bool hasBigMapVisibilityChanged)
    {
        if (!_unitModel.IsDone || !_shadowModel.IsDone)
        {
            if (_needsRebuild && _units.Count > 0)
                Load();
            return;
        }

        if (_unitModel.Renderer == null)
            return;

        if (_needsRebuild)
            Rebuild(_unitModel.Renderer);
        foreach (var unit in _units.Values)
        {
            if (hasBigMapVisibilityChanged)
                unit.SetDirty();
            unit.Update(elapsedTime);
        }

        if (_unitTransforms.Count > 0)
            Draw(_unitModel.Renderer);
    }

    public void SetUnitTransform(int instanceIndex, in Matrix4x4 matrix, float meshScale)
    {
        _unitTransforms[instanceIndex] = matrix;
        _shadowTransforms[instanceIndex] = Matrix4x4.CreateScale(1 / meshScale) * _localShadowTransform * matrix;
    }

    public void SetShaderValues(int instanceIndex, in UnitShaderData values) => _instanceProperties.SetInstance(instanceIndex, values);

    /// <summary>Releases the model if it has had no units for several clean-ups.</summary>
    public void ReleaseIfUnused()
    {
        if (!_unitModel.IsDone || !_shadowModel.IsDone || SLGUnitModelPool.Instance.GCCnt - _cleanupCountAtRebuild < MaxUnusedCleanups)
            return;

        if (_units.Count == 0)
            Release();
        _unitTransforms.TrimExcess();
        _shadowTransforms.TrimExcess();
    }

    public void Release()
    {
        _unitModel.Release();
        _shadowModel.Release();
        _unitTransforms.Clear();
        _shadowTransforms.Clear();
    }

    private void Load()
    {
        _unitModel.Load($"Model/Normal/{model_id}/{model_id}_inst.assetbundle", model_id.ToString());
        CharaSLGAniDataMgr.instance.GetModelShadowInfo(model_id, out _, out var name, out _, out _, out _);
        if (name == "")
            name = SLGUnitModelPool.DefaultShadowName;
        _shadowModel.Load($"Model/Shadow/{name}_inst.assetbundle", name);
    }

    private void Rebuild(SLGUnitInstRenderer renderer)
    {
        _needsRebuild = false;
        _cleanupCountAtRebuild = SLGUnitModelPool.Instance.GCCnt;
        var shadow = _shadowModel.Renderer;
        if (shadow != null)
        {
            CharaSLGAniDataMgr.instance.GetModelShadowInfo(model_id, out _, out _, out var offset, out var scale, out var rotation);
            _localShadowTransform = Matrix4x4.CreateScale(scale * shadow.scale)
                * Matrix4x4.CreateFromQuaternion(Quaternion.Euler(rotation) * Quaternion.Euler(shadow.org_euler))
                * Matrix4x4.CreateTranslation(offset);
        }

        var count = Math.Min(_units.Count, MaxUnits);
        CollectionsMarshal.SetCount(_unitTransforms, count);
        CollectionsMarshal.SetCount(_shadowTransforms, count);
        _instanceProperties.SetInstanceCount(count);
        var index = 0;
        foreach (var unit in _units.Values)
        {
            if (index < count)
                unit.BindInstInfo(this, index++, renderer);
            else
                unit.Unbind();
        }
    }

    private void Draw(SLGUnitInstRenderer renderer)
    {
        _instanceProperties.UpdateBlock();
        var graphics = Engine.Current.Graphics;
        var mesh = renderer.far_mesh != null && _unitTransforms.Count >= MinUnitsForFarMesh && AreUnitsSmall()
            ? renderer.far_mesh
            : renderer.mesh!;
        graphics.DrawInstanced(mesh, renderer.material, CollectionsMarshal.AsSpan(_unitTransforms), _instanceProperties.Block);
        var shadow = _shadowModel.Renderer;
        if (shadow != null)
            graphics.DrawInstanced(shadow.mesh!, shadow.material, CollectionsMarshal.AsSpan(_shadowTransforms));
    }

    /// <summary>
    /// Whether units are small on the screen, assuming that they are 2 world units high. The highest one determines the height of the
    /// ground, since hidden units are far below it.
    /// </summary>
    private bool AreUnitsSmall()
    {
        var camera = CameraUtils.GetCurCamera();
        if (camera == null)
            return false;

        var groundHeight = float.MinValue;
        foreach (ref readonly var matrix in CollectionsMarshal.AsSpan(_unitTransforms))
            groundHeight = Math.Max(groundHeight, matrix.M42);
        var cameraHeight = camera.Transform.Position.Y - groundHeight;
        var viewHeight = 2 * MathF.Tan(camera.FieldOfView * MathF.PI / 360) * cameraHeight;
        return 2 * Engine.Current.Window.Height <= MaxFarMeshPixelHeight * viewHeight;
    }
}
