using GameEngine;
using GameEngine.Utils;

namespace Test;

/// <summary>Finds UI elements for tests, checks whether they are covered, and presses buttons.</summary>
public sealed class UIOperateMgr
{
    private const float Scale = 10000;

    private static readonly SessionSingleton<UIOperateMgr> s_instance = new(static () => new UIOperateMgr());

    private readonly List<GraphicHit> _hits = [];
    private Transform? _uiRoot;
    private Camera? _uiCamera;

    private UIOperateMgr()
    {
    }

    public Transform? UIRoot
    {
        get
        {
            if (_uiRoot == null)
                _uiRoot = FindTransform("UIRoot");
            return _uiRoot;
        }
    }

    public Camera? UICamera
    {
        get
        {
            if (_uiCamera == null && FindTransform("UICamera") is Transform found)
                _uiCamera = found.SceneObject.GetComponent<Camera>();
            return _uiCamera;
        }
    }

    public static UIOperateMgr GetInstance() => s_instance.Value;

    /// <param name="bqStr">A path in the format of <see cref="UIPath"/>.</param>
    public Transform? MFind(string bqStr) => UIRoot is Transform root ? UIPath.Find(root, bqStr) : null;

    /// <summary>Returns the topmost element at a point on the screen.</summary>
    public SceneObject? GetFirstObjByPosition(float x, float y)
    {
        _hits.Clear();
        Engine.Current.UI.Events.Raycast(new Vector2(x, y), _hits);
        return _hits.Count > 0 ? _hits[0].SceneObject : null;
    }

    /// <summary>
    /// Returns the first button or input field among an element, its parent and its grandparent; null if there is none.
    /// </summary>
    public SceneObject? GetInteractableUI(SceneObject? go)
    {
        for (var level = 0; go != null && level < 3; level++)
        {
            if (go.GetComponent<Button>() != null || go.GetComponent<InputField>() != null)
                return go;
            go = go.Transform.Parent is Transform parent ? parent.SceneObject : null;
        }

        return null;
    }

    /// <summary>Returns the world position of a point within an element's rectangle.</summary>
    /// <param name="fx">From 0 at the left edge to 1 at the right edge.</param>
    /// <param name="fy">From 0 at the bottom edge to 1 at the top edge.</param>
    public Vector3 GetUIRelPosFromCenter(SceneObject go, float fx, float fy)
    {
        var rect = (UIRect)go.Transform;
        var scale = GetCancasScale();
        var offset = (rect.Pivot - new Vector2(fx, fy)) * new Vector2(rect.Rect.width, rect.Rect.height);
        return rect.Position - new Vector3(scale.X * offset.X, scale.Y * offset.Y, 0) / Scale;
    }

    /// <summary>Whether a point of a button or input field isn't covered by another element.</summary>
    /// <param name="fz">Unused.</param>
    public bool IsUIBare(SceneObject go, float fx, float fy, float fz)
    {
        if (UICamera is not Camera camera)
            return false;

        var point = camera.WorldToScreenPoint(GetUIRelPosFromCenter(go, fx, fy));
        var hit = GetFirstObjByPosition(point.X, point.Y);
        return hit != null && GetInteractableUI(hit) == go;
    }

    /// <summary>Presses a button. Returns false if that isn't possible.</summary>
    /// <param name="isCheckBare">Whether to press the button only if the given point isn't covered by another element.</param>
    public bool ClickObj(SceneObject? go, bool isCheckBare, float fx, float fy)
    {
        if (isCheckBare)
            go = GetInteractableUI(go);
        if (go == null || (isCheckBare && !IsUIBare(go, fx, fy, 0)))
            return false;

        var button = go.GetComponent<Button>();
        if (button == null)
        {
            GameLogger.Error("无法Invoke没有Button组件的物体");
            return false;
        }

        button.OnClick.Invoke();
        return true;
    }

    /// <summary>Returns the canvas's scale multiplied by 10,000.</summary>
    public Vector3 GetCancasScale() => FindTransform("Canvas") is Transform canvas ? canvas.LocalScale * Scale : Vector3.Zero;

    /// <summary>Whether a label fits into its rectangle on a single line.</summary>
    public bool IsTextMatchControlSize(Text text) => CStringUtils.CalTextLength(text) <= text.UIRect.Rect.width;

    private static Transform? FindTransform(string name)
    {
        var found = SceneObject.Find(name);
        return found == null ? null : found.Transform;
    }
}
