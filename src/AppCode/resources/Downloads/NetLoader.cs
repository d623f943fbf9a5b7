using System.Collections;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>A slot that downloads one file at a time.</summary>
public sealed class NetLoader
{
    public bool isInLoad;
    public string inLoadResName = "";

    /// <summary>Downloads a file without retrying.</summary>
    /// <param name="onLoaded">Receives null after a failure.</param>
    public IEnumerator Load(string url, ResNetFileHelper.OnNetLoaded onLoaded)
    {
        byte[]? bytes = null;
        yield return WWWHelper.Load(
            url, WWWHelper.ResType.Bytes,
            (content, _) => bytes = (byte[])content,
            static (realUrl, error, _) => GameLogger.Error("NetLoader load error, {0} ({1})", realUrl, error));
        try
        {
            onLoaded(inLoadResName, bytes);
        }
        catch (Exception exception)
        {
            GameLogger.Error("NetLoader onLoaded error, {0} ({1})", url, exception.Message);
        }

        isInLoad = false;
    }
}
