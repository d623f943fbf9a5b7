using System.Collections;
using GameEngine.UpdateSys;
using Plugins.Utils;

namespace GameEngine.ResNS;

public abstract partial class BundleLoad
{
    private IEnumerator Download(Job job)
    {
        var url = ResDownloadHelper.CreateURDownloadUrl(ResManagerConfig.GetRealUrlPath(job.ResPath), job.Version);
        var isTemporary = job.Type is GameResVerEntry.RT_DOWNLOAD_NOPD or GameResVerEntry.RT_DOWNLOAD_NOPD_PRELOAD;
        byte[]? bytes = null;
        if (isTemporary)
        {
            var search = Task.Run(() => FindKept(job));
            yield return search;
            bytes = search.Result;
        }

        if (bytes == null)
        {
            yield return ResDownloadHelper.Download(
                url, WWWHelper.ResType.Bytes, (content, _) => bytes = (byte[])content, null,
                isSound: content => ResVersion.IsVersion(job.FilePath, job.Version, (byte[])content));
            if (bytes == null)
            {
                LogDownloadFailed(url);
                yield break;
            }

            var isSound = false;
            yield return isTemporary ? Check(job, bytes, () => isSound = true) : Save(job, bytes, () => isSound = true);
            if (!isSound)
                bytes = null;
        }

        if (bytes != null)
            job.Asset = Bundle.Open(bytes, url);
        if (job.Asset == null)
            LogNoBundle(url);
    }

    private static IEnumerator Save(Job job, byte[] bytes, Action onSound) =>
        ResManager.Instance.resVersion.SavePDRes(job.FilePath, job.Version, bytes, result =>
        {
            // A file that couldn't be written is used anyway: a full disk must not stop the game.
            if (result != SaveResult.Refused)
                onSound();
        });

    private IEnumerator Check(Job job, byte[] bytes, Action onSound)
    {
        var work = Task.Run(() =>
        {
            if (!ResVersion.IsVersion(job.FilePath, job.Version, bytes))
                return false;

            Keep(job, bytes);
            return true;
        });
        yield return work;
        if (work.Result)
            onSound();
    }
}
