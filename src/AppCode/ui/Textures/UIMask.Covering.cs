// While the still picture hides all that the world's camera sees, frames need not draw it.
public sealed partial class UIMask : ILateStep
{
    /// <summary>A part of the screen's diagonal: less than a pixel.</summary>
    private const float Slack = 0.0005f;

    private Camera? _capturedCamera;

    /// <summary>The captured one, while the still picture hides all that it sees.</summary>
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

        return FillsScreen(canvas.Root.UIRect) && !IsFadedOrCut();
    }

    private bool FillsScreen(UIRect screen)
    {
        Span<Vector3> own = stackalloc Vector3[4];
        Span<Vector3> all = stackalloc Vector3[4];
        UIRect.GetWorldCorners(own);
        screen.GetWorldCorners(all);
        var slack = Vector3.Distance(all[0], all[2]) * Slack;
        return Vector3.Distance(own[0], all[0]) < slack && Vector3.Distance(own[2], all[2]) < slack;
    }

    private bool IsFadedOrCut()
    {
        for (var place = (Transform?)Transform; place != null; place = place.Parent)
        {
            if (place.SceneObject.GetComponent<CanvasGroup>() is { IsActiveAndEnabled: true, Alpha: < 1 }
                || place.SceneObject.GetComponent<Mask>() is { IsActiveAndEnabled: true })
            {
                return true;
            }
        }

        return false;
    }
}
