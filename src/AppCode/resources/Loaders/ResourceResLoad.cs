using System.Collections;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>Loads a file that isn't a bundle: an image as a texture, anything else as a text asset.</summary>
public sealed class ResourceResLoad() : BasicResLoad(BaseResLoadType.BRLT_ResourceLoad)
{
    public override IEnumerator DoLoadInner(string resPath, Delegate onLoadedDelegate, bool autoUnload)
    {
        EngineObject? asset = null;
        if (ResManagerConfig.IsInRoot(ResManagerConfig.basePath + resPath))
        {
            using var www = WWWHelper.CreateRequest(ResManagerConfig.GetRealPath(resPath), WWWHelper.ResType.Texture2D);
            yield return www.Send();
            if (www.Texture is Texture2D texture)
                asset = texture;
            else if (!www.HasFailed && www.Bytes is { } bytes)
                asset = new TextAsset(bytes);
        }

        CallOnLoadedDelegate(asset, onLoadedDelegate);
    }
}
