using System.Collections;

/// <summary>Gives an input field's caret the default material, and keeps moving it slightly so that it is always redrawn.</summary>
public sealed class testFixInputCaret : Component, IStep
{
    private const float FirstMoveDelay = 1;
    private const float MoveInterval = 0.2f;
    private const float MoveDistance = 0.5f;

    /// <summary>If null, the input field on the same object is used.</summary>
    public InputField? inputfield;

    private Transform? _caret;

    /// <summary>Cycles through 0, 1 and 2, which move the caret left, not at all and right.</summary>
    private int _phase;

    private float _nextMoveTime;

    void IStep.Step(in FrameTime time)
    {
        if (time.Time < _nextMoveTime)
            return;

        _nextMoveTime += MoveInterval;
        if (_caret == null)
            return;

        _phase = (_phase + 1) % 3;
        _caret.LocalPosition += new Vector3((_phase - 1) * MoveDistance, 0, 0);
    }

    protected override void OnEnabled() => _nextMoveTime = Engine.Current.Clock.Time + FirstMoveDelay;

    protected override void OnStart() => StartCoroutine(FindCaret());

    private IEnumerator FindCaret()
    {
        yield return null;
        if (inputfield == null)
            inputfield = GetComponent<InputField>();
        if (inputfield == null || inputfield.Transform.Find(inputfield.Name + " Input Caret") is not Transform caret)
            yield break;

        _caret = caret;
        if (caret.SceneObject.GetComponent<Graphic>() is Graphic graphic)
            graphic.Material = null;
    }
}
