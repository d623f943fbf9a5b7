using Plugins.Base;
using Plugins.Common;

namespace Plugins.Utils;

/// <summary>Loads textures. Held textures stay in memory until they are disposed.</summary>
public sealed class TextureLoadMgr
{
    private readonly Dictionary<string, TextureResult> _heldTextures = [];

    private TextureLoadMgr()
    {
    }

    public static TextureLoadMgr Instance { get; } = new();

    /// <param name="isHold">Whether to keep the texture in memory and reuse it for the same URL.</param>
    public void Load(string url, WWWHelper.OnLoadSucceed? onLoadSucceed, WWWHelper.OnLoadFailed? onLoadFailed, bool isHold)
    {
        if (isHold && _heldTextures.TryGetValue(url, out var held))
        {
            onLoadSucceed?.Invoke(held.texture, url);
            return;
        }

        var kind = url.EndsWith(DriverCommPaths.ABFilePostfix, StringComparison.Ordinal)
            ? WWWHelper.ResType.AssetBundle
            : WWWHelper.ResType.Texture2D;
        BaseCoroutineHelper.Instance.StartCoroutine(SimpleLoader.LoadWWWData(url, kind, Succeed, onLoadFailed, null, true));

        void Succeed(object texture, string realUrl)
        {
            if (isHold)
                _heldTextures.TryAdd(url, new TextureResult((EngineObject)texture));
            onLoadSucceed?.Invoke(texture, realUrl);
        }
    }

    /// <summary>Destroys a held texture.</summary>
    public void Dispose(string url)
    {
        if (_heldTextures.Remove(url, out var held))
            held.texture.DestroyNow();
    }

    /// <summary>Destroys all held textures.</summary>
    public void Clear()
    {
        foreach (var held in _heldTextures.Values)
            held.texture.DestroyNow();
        _heldTextures.Clear();
    }

    /// <summary>A held texture with a reference count.</summary>
    public sealed class TextureResult(EngineObject texture)
    {
        public EngineObject texture { get; } = texture;

        public int refCnt { get; private set; }

        public int AddRef() => ++refCnt;

        public int DelRef() => --refCnt;
    }
}
