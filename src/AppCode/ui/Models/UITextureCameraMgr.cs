using System.Text;
using GameEngine;
using GameEngine.Utils;

/// <summary>Lends out the cameras that film models for screens, and keeps a few idle ones of each size.</summary>
[LuaVisible]
public sealed class UITextureCameraMgr
{
    private const int UsualDepth = 16;
    private const string ReportLine = "[{0}] - {1}/{2}\n";

    /// <summary>The pixels that idle cameras of one size may hold, but for one more.</summary>
    private const int MostKeptPixels = 1024 * 1024;
    private const int LargestKept = 1023;
    private const int MostKept = 10;

    private static readonly PerRun<UITextureCameraMgr> s_instance =
        new(static () => new UITextureCameraMgr(), static manager => manager.Destroy());

    private readonly Dictionary<int, List<UITextureCamera>> _idleCameras = [];
    private List<UITextureCamera> _lentCameras = [];
    private SceneObject? _root;
    private uint _madeCount;

    private UITextureCameraMgr()
    {
    }

    public static UITextureCameraMgr instance => s_instance.Value;

    /// <summary>Makes the place of the models; before the first request.</summary>
    public void Init()
    {
        _root = new SceneObject("modelRoot");
        _root.KeepAcrossScenes();
        _lentCameras = [];
    }

    public UITextureCamera getUITextureCamera(string name, int width, int height) =>
        getUITextureCameraDepth(name, width, height, UsualDepth);

    /// <summary>An idle camera still shows its last model.</summary>
    public UITextureCamera getUITextureCameraDepth(string name, int width, int height, int depth)
    {
        UITextureCamera camera;
        if (_idleCameras.TryGetValue(KeyOf(width, height, depth), out var idle) && idle.Count > 0)
        {
            camera = idle[^1];
            idle.RemoveAt(idle.Count - 1);
            camera.ResetName(name);
            camera.SetActive(true);
        }
        else
        {
            camera = new UITextureCamera(name, ++_madeCount, _root!, width, height, depth);
        }

        _lentCameras.Add(camera);
        return camera;
    }

    /// <summary>Takes a camera back; false for one that was not lent out.</summary>
    public bool destroyCamera(UITextureCamera? camera)
    {
        if (camera == null)
            return false;

        if (!_lentCameras.Remove(camera))
        {
            GameLogger.Error("has no manager UITextureCamera {0}!", camera);
            return false;
        }

        var key = KeyOf(camera.camera_width, camera.camera_height, camera.camera_depth);
        var limit = MostKeptOf(camera.camera_width, camera.camera_height);
        var idle = _idleCameras.GetValueOrDefault(key);
        if ((idle?.Count ?? 0) >= limit)
        {
            camera.destory();
            return true;
        }

        if (idle == null)
            _idleCameras.Add(key, idle = []);
        camera.SetActive(false);
        idle.Add(camera);
        return true;
    }

    /// <summary>Ends all cameras with their models.</summary>
    public void Destroy()
    {
        foreach (var camera in _lentCameras)
            camera.destory();
        foreach (var idle in _idleCameras.Values)
        {
            foreach (var camera in idle)
                camera.destory();
        }

        _lentCameras = [];
        _idleCameras.Clear();
        if (_root != null)
            _root.DestroyNow();
        _root = null;
    }

    /// <summary>Counts the lent and the idle cameras; in full by size and name too.</summary>
    public string GetMTInfoString(bool simple)
    {
        var sizes = new Dictionary<string, Dictionary<string, (int Active, int Idle)>>();
        var idleCount = 0;
        foreach (var camera in _lentCameras)
            Count(camera, 1, 0);
        foreach (var camera in _idleCameras.Values.SelectMany(static idle => idle))
        {
            Count(camera, 0, 1);
            idleCount++;
        }

        var report = new StringBuilder();
        report.AppendFormat(ReportLine, "ModelTex总数", _lentCameras.Count, idleCount);
        if (simple)
            return report.ToString();

        foreach (var (size, names) in sizes)
        {
            report.AppendFormat(ReportLine, size, names.Values.Sum(static count => count.Active), names.Values.Sum(static count => count.Idle));
            foreach (var (name, count) in names)
                report.AppendFormat(ReportLine, name, count.Active, count.Idle);
        }

        return report.ToString();

        void Count(UITextureCamera camera, int active, int idle)
        {
            var names = sizes.GetOrMake($"{camera.camera_width}x{camera.camera_height}");
            var count = names.GetValueOrDefault(camera.CurrentName);
            names[camera.CurrentName] = (count.Active + active, count.Idle + idle);
        }
    }

    private static int KeyOf(int width, int height, int depth) => unchecked(width * 1000000 + height * 100 + depth);

    private static int MostKeptOf(int width, int height) =>
        width > LargestKept || height > LargestKept ? 0 : Math.Min(MostKept, MostKeptPixels / Math.Max(width * height, 1) + 1);
}
