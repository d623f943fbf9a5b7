using System.Collections;
using System.Xml;
using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>Loads data files. Each load cancels the previous one, so only the last callback is invoked. Main thread only.</summary>
internal sealed class DataFileLoader
{
    private int _loadCount;

    public void Cancel() => _loadCount++;

    /// <summary>Loads a binary file from an asset bundle.</summary>
    public void LoadBinary(string path, ResManager.SimLoadFinished onLoaded)
    {
        var load = ++_loadCount;
        ResManager.Instance.SimLoadRes(path, asset =>
        {
            if (load == _loadCount)
                onLoaded(asset);
        });
    }

    /// <summary>Reads the elements of an XML file over several frames.</summary>
    public void ReadOverFrames(XmlElement root, int elementsPerFrame, Action<XmlElement> read, Action onFinished)
    {
        var load = ++_loadCount;
        CoroutineMgr.instance.StartCorountine(ReadElements());

        IEnumerator ReadElements()
        {
            var count = 0;
            foreach (var element in root.ChildNodes.OfType<XmlElement>())
            {
                read(element);
                if (++count % elementsPerFrame == 0)
                    yield return null;
                if (load != _loadCount)
                    yield break;
            }

            onFinished();
        }
    }
}
