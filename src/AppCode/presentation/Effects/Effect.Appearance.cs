namespace GameEngine.EffectNS;

// The effect's direction, color, scale and fades, and its attachment to other objects.
public sealed partial class Effect
{
    /// <summary>Replaces a scale of 0, from which the effect could never grow again, as scales are changed by multiplication.</summary>
    private const float MinScale = 1e-6f;

    /// <summary>Off-screen position of an effect that follows an inactive object.</summary>
    private static readonly Vector3 s_offscreenPosition = new(-10000, 0, -10000);

    private Color? _color;
    private Vector3? _forward;
    private Vector3 _appliedScale = Vector3.One;
    private Vector3 _targetScale = Vector3.One;

    /// <summary>In seconds.</summary>
    private float _fadeTimeLeft;
    private float _fadeDuration;
    private float _fadeStartAlpha;

    /// <summary>Null if there is no fade.</summary>
    private float? _fadeEndAlpha;

    private bool _isFollowing;
    private Vector3 _anchorOffset;

    /// <summary>The effect ends when this object is destroyed. It also follows the object if <see cref="_isFollowing"/> is true.</summary>
    private Transform? _anchor;

    private bool IsAnchorDestroyed => !ReferenceEquals(_anchor, null) && _anchor == null;

    public void setEffectForward(Vector3 forward)
    {
        if (_instance != null)
            Transform.Forward = forward;

        // Keep the direction until the asset is shown, because attaching the effect to an object resets its rotation.
        _forward = _instance == null || _needsActivation ? forward : null;
    }

    /// <summary>Sets the tint color of the effect's first part. <see cref="beginAlphaChage"/> affects all parts.</summary>
    public void setEffectColor(Color color)
    {
        if (_instance != null)
            _instance.TintFirstChild(color);
        else
            _color = color;
    }

    /// <summary>Sets the scale relative to the effect's original size.</summary>
    public void setParticleScale(float x, float y, float z)
    {
        _targetScale = new Vector3(EnsureNonZero(x), EnsureNonZero(y), EnsureNonZero(z));
        if (_instance != null)
            ApplyScale();
    }

    /// <summary>Fades from one alpha value to another. If the time is 0, the end value applies at once.</summary>
    public void beginAlphaChage(float changeTime, float startValue, float endValue)
    {
        (_fadeTimeLeft, _fadeDuration) = (changeTime, changeTime);
        (_fadeStartAlpha, _fadeEndAlpha) = (startValue, endValue);
        ApplyAlpha();
    }

    /// <summary>Ends a fade and makes the effect fully opaque.</summary>
    public void endAlphaChange()
    {
        _fadeEndAlpha = null;
        if (_instance != null)
            _instance.SetAlpha(1);
    }

    /// <summary>Makes the effect a child of an object, at its origin. An effect that is already visible loses its own scale.</summary>
    public void mountToParent(Transform? parent)
    {
        if (parent != null)
            AttachTo(parent, Vector3.Zero);
    }

    /// <summary>Attaches the effect to an object. If both flags are false, the effect is only moved to the object's position.</summary>
    /// <param name="isBind">
    /// Whether the effect follows the object's position. If <paramref name="syncDir"/> is true as well, it becomes the object's child.
    /// </param>
    /// <param name="syncDir">If only this flag is true, the effect isn't moved, but ends when the object is destroyed.</param>
    public Effect mountEffectTran(Transform? target_tran, bool isBind, bool syncDir, Vector3 posOffset)
    {
        if (target_tran == null)
            return this;

        _isFollowing = isBind && !syncDir;
        _anchorOffset = posOffset;
        _anchor = isBind != syncDir ? target_tran : null;
        if (isBind && syncDir)
        {
            AttachTo(target_tran, posOffset);
        }
        else if (!syncDir)
        {
            Transform.Position = target_tran.Position + posOffset;
            Transform.LocalRotation = Quaternion.Identity;
        }

        return this;
    }

    /// <summary>Stops following the object, unless the effect is its child.</summary>
    public void BreakMount() => (_isFollowing, _anchor) = (false, null);

    private static float EnsureNonZero(float scale) => scale == 0 ? MinScale : scale;

    private void ApplyScale()
    {
        var factor = _targetScale / _appliedScale;
        if (mgrType == EFF_MGR_TYPE.ARShow)
            factor *= new Vector3(arScaleX, arScaleY, arScaleZ);
        Transform.LocalScale *= factor;
        _appliedScale = _targetScale;
    }

    private void ApplyAlpha()
    {
        if (_fadeEndAlpha is float end && _instance != null)
            _instance.SetAlpha(_fadeTimeLeft > 0 ? float.Lerp(end, _fadeStartAlpha, _fadeTimeLeft / _fadeDuration) : end);
    }

    private void AdvanceFade(float elapsedTime)
    {
        _fadeTimeLeft -= elapsedTime;
        ApplyAlpha();
        if (_fadeTimeLeft <= 0)
            _fadeEndAlpha = null;
    }

    private void AttachTo(Transform parent, Vector3 localPosition)
    {
        Transform.SetParent(parent, false);
        Transform.LocalPosition = localPosition;
        Transform.LocalRotation = Quaternion.Identity;
        Transform.LocalScale = _appliedScale = Vector3.One;

        // If the asset is about to be shown, apply the requested scale again. If it is still being loaded, the scale is applied afterwards.
        if (_needsActivation)
            ApplyScale();
    }

    private void Follow()
    {
        if (!_isFollowing || _anchor == null)
            return;

        // When the object appears or disappears, trails would connect it with the off-screen position.
        var isVisible = _anchor.SceneObject.ActiveInHierarchy;
        if (_instance != null && isVisible == (Transform.Position == s_offscreenPosition))
            _instance.ClearTrails();
        Transform.Position = isVisible ? _anchor.Position + _anchorOffset : s_offscreenPosition;
    }
}
