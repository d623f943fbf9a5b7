// While the captured image hides everything that the world's camera sees, that camera needn't render.
public sealed partial class UIMask : ILateStep
{
    /// <summary>As a fraction of the screen's diagonal: less than a pixel.</summary>
    private const float Tolerance = 0.0005f;

    private Camera? _capturedCamera;

    /// <summary>The captured camera while the image hides its whole view; otherwise null.</summary>
    private Camera? _coveredCamera;

    void ILateStep.LateStep(in FrameTime time) => Cover(HidesWorld() ? _capturedCamera : null);

    protected override void OnDisabled() => Cover(null);

    private void Cover(Camera? camera)
    {
        if (camera == _coveredCamera)
            return;

        if (_coveredCamera != null)
            _coveredCamera.Covers--;
        _coveredCamera = camera;
        if (_coveredCamera != null)
            _coveredCamera.Covers++;
    }

    private bool HidesWorld()
    {
        if (maskType != 3 || _image is not { Color.a: >= 1 } || _image.Material != _blurMaterial || !_image.IsActive()
            || _image.Canvas is not Canvas { IsInWindow: true } canvas || canvas.Root.WorldCamera == _capturedCamera)
        {
            return false;
        }

        return FillsScreen(canvas.Root.UIRect) && !IsFadedOrClipped();
    }

    private bool FillsScreen(UIRect screen)
    {
        Span<Vector3> own = stackalloc Vector3[4];
        Span<Vector3> all = stackalloc Vector3[4];
        UIRect.GetWorldCorners(own);
        screen.GetWorldCorners(all);
        var tolerance = Vector3.Distance(all[0], all[2]) * Tolerance;
        return Vector3.Distance(own[0], all[0]) < tolerance && Vector3.Distance(own[2], all[2]) < tolerance;
    }

    private bool IsFadedOrClipped()
    {
        for (var transform = (Transform?)Transform; transform != null; transform = transform.Parent)
        {
            if (transform.SceneObject.GetComponent<CanvasGroup>() is { IsActiveAndEnabled: true, Alpha: < 1 }
                || transform.SceneObject.GetComponent<Mask>() is { IsActiveAndEnabled: true })
            {
                return true;
            }
        }

        return false;
    }
}
