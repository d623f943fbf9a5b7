using System.Text;
using GameEngine;
using GameEngine.Utils;

/// <summary>Pool of the cameras that render models for the UI. Keeps a few idle ones per size.</summary>
[LuaVisible]
public sealed class UITextureCameraMgr
{
    private const int DefaultDepthBits = 16;
    private const string PoolUsageFormat = "[{0}] - {1}/{2}\n";

    /// <summary>Maximum total pixels of the idle textures of one size. One more texture than fits is kept.</summary>
    private const int MaxIdlePixels = 1024 * 1024;

    /// <summary>Maximum width and height of a texture whose camera is kept.</summary>
    private const int MaxIdleTextureSize = 1023;
    private const int MaxIdleCameras = 10;

    private static readonly SessionSingleton<UITextureCameraMgr> s_instance =
        new(static () => new UITextureCameraMgr(), static manager => manager.Destroy());

    private readonly Dictionary<int, List<UITextureCamera>> _idleCameras = [];
    private List<UITextureCamera> _activeCameras = [];
    private SceneObject? _root;
    private uint _createdCameraCount;

    private UITextureCameraMgr()
    {
    }

    public static UITextureCameraMgr instance => s_instance.Value;

    /// <summary>Creates the parent of all models. Must be called before the first camera is requested.</summary>
    public void Init()
    {
        _root = new SceneObject("modelRoot");
        _root.KeepAcrossScenes();
        _activeCameras = [];
    }

    public UITextureCamera getUITextureCamera(string name, int width, int height) =>
        getUITextureCameraDepth(name, width, height, DefaultDepthBits);

    /// <summary>Takes a camera from the pool, or creates one. A reused camera still has its previous model.</summary>
    public UITextureCamera getUITextureCameraDepth(string name, int width, int height, int depth)
    {
        UITextureCamera camera;
        var idle = _idleCameras.GetValueOrDefault(GetPoolKey(width, height, depth));
        idle?.RemoveAll(static camera => camera.IsDestroyed);       // scripts can destroy cameras, too
        if (idle is { Count: > 0 })
        {
            camera = idle[^1];
            idle.RemoveAt(idle.Count - 1);
            camera.ResetName(name);
            camera.SetActive(true);
        }
        else
        {
            camera = new UITextureCamera(name, ++_createdCameraCount, _root!, width, height, depth);
        }

        _activeCameras.Add(camera);
        return camera;
    }

    /// <summary>Returns a camera to the pool, or destroys it if the pool is full. Returns false if the camera isn't in use.</summary>
    public bool destroyCamera(UITextureCamera? camera)
    {
        if (camera == null)
            return false;

        if (!_activeCameras.Remove(camera))
        {
            GameLogger.Error("has no manager UITextureCamera {0}!", camera);
            return false;
        }

        var key = GetPoolKey(camera.camera_width, camera.camera_height, camera.camera_depth);
        var limit = GetMaxIdleCameras(camera.camera_width, camera.camera_height);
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

    /// <summary>Destroys all cameras together with their models.</summary>
    public void Destroy()
    {
        foreach (var camera in _activeCameras)
            camera.destory();
        foreach (var idle in _idleCameras.Values)
        {
            foreach (var camera in idle)
                camera.destory();
        }

        _activeCameras = [];
        _idleCameras.Clear();
        if (_root != null)
            _root.DestroyNow();
        _root = null;
    }

    /// <summary>Returns the number of active and idle cameras. The full report also lists them by size and name.</summary>
    public string GetMTInfoString(bool simple)
    {
        var sizes = new Dictionary<string, Dictionary<string, (int Active, int Idle)>>();
        var idleCount = 0;
        foreach (var camera in _activeCameras)
            Count(camera, 1, 0);
        foreach (var camera in _idleCameras.Values.SelectMany(static idle => idle))
        {
            Count(camera, 0, 1);
            idleCount++;
        }

        var report = new StringBuilder();
        report.AppendFormat(PoolUsageFormat, "ModelTex总数", _activeCameras.Count, idleCount);
        if (simple)
            return report.ToString();

        foreach (var (size, names) in sizes)
        {
            report.AppendFormat(
                PoolUsageFormat, size, names.Values.Sum(static count => count.Active), names.Values.Sum(static count => count.Idle));
            foreach (var (name, count) in names)
                report.AppendFormat(PoolUsageFormat, name, count.Active, count.Idle);
        }

        return report.ToString();

        void Count(UITextureCamera camera, int active, int idle)
        {
            var names = sizes.GetOrAdd($"{camera.camera_width}x{camera.camera_height}");
            var count = names.GetValueOrDefault(camera.CurrentName);
            names[camera.CurrentName] = (count.Active + active, count.Idle + idle);
        }
    }

    private static int GetPoolKey(int width, int height, int depthBits) => unchecked(width * 1000000 + height * 100 + depthBits);

    private static int GetMaxIdleCameras(int width, int height) =>
        width > MaxIdleTextureSize || height > MaxIdleTextureSize
            ? 0
            : Math.Min(MaxIdleCameras, MaxIdlePixels / Math.Max(width * height, 1) + 1);
}
