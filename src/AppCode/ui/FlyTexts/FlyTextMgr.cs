using GameEngine;
using GameEngine.Utils;

/// <summary>Lends out the objects of floating texts, and knows where they stand on the screen.</summary>
[LuaVisible]
public sealed partial class FlyTextMgr
{
    private const string RootPath = "UIRoot/Canvas/FLY";
    private const string ParkingName = "FLyNumNode";

    /// <summary>Above this number of copies none is made any more.</summary>
    private const int MostCopies = 150;

    /// <summary>Above this number of copies only important texts may take one of the last idle ones.</summary>
    private const int CalmCount = 130;
    private const int LastIdle = 20;

    private static readonly PerRun<FlyTextMgr> s_instance = new(static () => new FlyTextMgr());

    /// <summary>Whether copies are neither kept nor counted on, for tools.</summary>
    public bool editorFlag;

    public Camera? worldCamera;
    public Camera? uiCamera;

    private readonly Dictionary<string, Queue<SceneObject>> _idleCopies = [];
    private readonly Dictionary<string, SceneObject> _templatesByTrack = [];
    private Transform? _root;
    private Transform? _parking;
    private Font? _font;

    /// <summary>Copies made since the start.</summary>
    private int _copyCount;

    private Camera? _textureCamera;
    private UIRect? _textureRect;

    public static FlyTextMgr Instance => s_instance.Value;

    /// <summary>Finds the root of the floating texts in the new scene.</summary>
    public void InitRoot()
    {
        _root = SceneObject.Find(RootPath)!.Transform;
        if (SceneObject.Find(ParkingName) is SceneObject parking)
        {
            _parking = parking.Transform;
            return;
        }

        // A running canvas at the root would fill the window, parked texts with it.
        var made = new SceneObject(ParkingName);
        made.AddComponent<UIRect>();
        made.AddComponent<Canvas>().Enabled = false;
        _parking = made.Transform;
        _parking.LocalPosition = new Vector3(-1000);
    }

    /// <summary>Takes the font for new texts.</summary>
    public void InitFont(Font? font) => _font = font;

    /// <summary>For texts over things that a camera draws into a texture.</summary>
    /// <param name="rt_node">The picture that shows the texture.</param>
    public void SetRTCamera(Camera? rt_camera, SceneObject? rt_node) =>
        (_textureCamera, _textureRect) = (rt_camera, rt_node == null ? null : rt_node.Transform as UIRect);

    /// <summary>The object that texts of a track are copies of; none for an unknown track.</summary>
    public SceneObject? GetTrackTemplate(string name)
    {
        if (!editorFlag && _templatesByTrack.TryGetValue(name, out var known) && known != null)
            return known;
        if (_root == null || _root.Find(name) is not Transform found)
            return null;

        if (!editorFlag)
        {
            _templatesByTrack[name] = found.SceneObject;
            _idleCopies.TryAdd(name, []);
        }

        return found.SceneObject;
    }

    /// <param name="pri">1 for important texts.</param>
    public SceneObject? GetFlyTextObj(string track_type, int pri)
    {
        if (!editorFlag && _idleCopies.TryGetValue(track_type, out var idle) && idle.Count > 0)
        {
            var isBusy = idle.Count < LastIdle && _copyCount > CalmCount;
            if (isBusy && pri != 1)
                return null;

            var next = idle.Dequeue();
            if (next != null)
                return next;
            if (isBusy)
                GameConsole.Error("TextObj is null 1");
        }

        if (!editorFlag && _copyCount > MostCopies)
            return null;

        if (GetTrackTemplate(track_type) is not SceneObject template)
        {
            GameLogger.Error("no template " + track_type);
            return null;
        }

        var clone = template.Instantiate(parent: _root);
        clone.SetActive(true);
        _copyCount++;
        return clone;
    }

    /// <summary>Begins a text with a picture; without either it is empty.</summary>
    /// <param name="pri">1 for important texts.</param>
    /// <param name="use_by_rt">Whether it lies over a picture that <see cref="SetRTCamera"/> named.</param>
    public FlyText Fly(string? text, string? sprite_name, string track_type, int pri, bool use_by_rt)
    {
        var made = new FlyText(use_by_rt ? _textureRect : _root, track_type, pri, use_by_rt);
        if (!string.IsNullOrEmpty(sprite_name))
            made.GetImage(sprite_name);
        if (!string.IsNullOrEmpty(text))
            made.GetText(text);
        return made;
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void InitSprite(object? icon, object? atlas)
    {
    }

    /// <summary>Forgets all copies and tracks; the objects go with their scene.</summary>
    public void Destroy()
    {
        _idleImages.Clear();
        _idleTexts.Clear();
        _idleEffects.Clear();
        _idleCopies.Clear();
        _templatesByTrack.Clear();
        _copyCount = 0;
    }

    /// <summary>A place of the world in the space that its text lies in; the middle without a camera.</summary>
    internal Vector2 WorldPosToUI(Vector3 start_pos, bool use_by_rt)
    {
        if (use_by_rt)
        {
            if (_textureCamera == null || _textureRect == null)
                return Vector2.Zero;

            var view = _textureCamera.WorldToViewportPoint(start_pos);
            return _textureRect.Rect.Position + new Vector2(view.X, view.Y) * _textureRect.Rect.Size;
        }

        if (worldCamera == null || _root is not UIRect root)
            return Vector2.Zero;

        var pixel = worldCamera.WorldToScreenPoint(start_pos);
        ScreenSpace.TryGetLocalPoint(root, new Vector2(pixel.X, pixel.Y), uiCamera, out var place);
        return place;
    }
}
