using System.Collections;
using System.Text.RegularExpressions;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Common;

namespace Plugins.Utils;

/// <summary>A download with several attempts. From the third attempt on, it uses the backup domain if there is one.</summary>
internal sealed partial class DownloadJob(string? url, WWWHelper.ResType resType, LoadCallbacks callbacks)
{
    /// <summary>Enough to try each domain twice.</summary>
    private const int MinAttemptsWithBackup = 4;

    /// <summary>Empty if a script passed nil. The download then fails.</summary>
    private readonly string _url = url ?? "";

    public int MaxAttempts { get; init; }

    /// <summary>An attempt fails after this many seconds without progress.</summary>
    public float StallTimeout { get; init; }

    /// <summary>Seconds between attempts.</summary>
    public float RetryInterval { get; init; }

    public bool AppendsRandomVersion { get; init; }

    /// <summary>Timeout of each request in whole seconds. 0 disables it.</summary>
    public int RequestTimeout { get; init; }

    public WWWHelper.CustomRequestDelegate? CreateRequest { get; init; }

    public WWWHelper.CustomGetContentDelegate? GetContent { get; init; }

    public bool ClosesBundle { get; init; } = true;

    /// <summary>Returns whether a response is valid, to decide whether the backup domain must be tried. Called on any thread.</summary>
    public Func<object, bool>? IsValid { get; init; }

    public WWWHelper.OnLoadCDNFailed? OnMainDomainFailed { get; init; }

    public WWWHelper.OnLoadCDNFailed? OnBackupDomainFailed { get; init; }

    public IEnumerator Run()
    {
        var urlList = DriverConfig.urlList;
        var attempts = urlList?.NeedCheckBackupCDN() == true ? Math.Max(MaxAttempts, MinAttemptsWithBackup) : MaxAttempts;
        for (var attempt = 0; attempt < attempts; attempt++)
        {
            var hasBackup = urlList?.NeedUseBackupCDN() == true;
            var requestUrl = ChooseUrl(attempt, hasBackup ? urlList : null);
            var loggedUrl = callbacks.ToLoggedUrl(requestUrl);
            BaseLogger.Info("[{0}]: begin download ({1})", attempt + 1, loggedUrl);

            using var www = CreateRequest?.Invoke() ?? WWWHelper.CreateRequest(requestUrl, resType);
            www.Timeout = RequestTimeout;
            www.Send();

            var clock = Engine.Current.Clock;
            var (progress, lastChange) = (0f, clock.RealSeconds);
            while (!www.IsDone)
            {
                callbacks.ReportProgress(www);
                if (progress != www.Progress)
                {
                    (progress, lastChange) = (www.Progress, clock.RealSeconds);
                }
                else if (clock.RealSeconds - lastChange >= StallTimeout)
                {
                    BaseLogger.Warning("[{0}]: download timeout ({1}), {2}", attempt + 1, loggedUrl, StallTimeout);
                    break;
                }

                yield return null;
            }

            var isAccepted = www.IsDone && !www.HasFailed;
            if (isAccepted && hasBackup && IsValid != null && attempt < attempts - 1)
            {
                // An invalid response counts as a failed attempt so that the backup server is tried, too. The last response is always
                // accepted here: the caller reports what is wrong with it.
                var check = Task.Run(() => WWWHelper.GetResponseContent(www, resType) is { } content && IsValid(content));
                yield return check;
                isAccepted = check.Result;
            }

            if (isAccepted)
            {
                BaseLogger.Info("{0}: download successful ({1})", attempt + 1, loggedUrl);
                callbacks.ReportSuccess(www, resType, GetContent, ClosesBundle);
                break;
            }

            BaseLogger.Warning("[{0}]: download failed ({1})-({2})", attempt + 1, loggedUrl, www.Error);
            if (attempt == attempts - 1)
            {
                CdnFailureReporter.Send(www, hasBackup ? OnBackupDomainFailed : OnMainDomainFailed);
                callbacks.ReportFailure(www, WWWHelper.ERROR_NET);
                break;
            }

            if (hasBackup && attempt == UrlList.SWITCH_TO_BACKUP_RETRY)
                CdnFailureReporter.Send(www, OnMainDomainFailed);

            www.Dispose();
            BaseLogger.Info("Download wait begin");
            if (RetryInterval > 0)
                yield return new WaitForSeconds(RetryInterval, useGameTime: false);
            BaseLogger.Info("Download wait end");
        }

        yield return true;
    }

    /// <summary>Escapes characters that URLs can't contain. Existing escape sequences stay as they are.</summary>
    public static string Escape(string url) =>
        UnsafeCharacters().Replace(url, static match => Uri.EscapeDataString(match.Value));

    [GeneratedRegex(@"%(?![0-9A-Fa-f]{2})|[^%A-Za-z0-9\-_.~:/?#\[\]@!$&'()*+,;=]+")]
    private static partial Regex UnsafeCharacters();

    private string ChooseUrl(int attempt, UrlList? backup)
    {
        if (attempt == UrlList.SWITCH_TO_BACKUP_RETRY + 1)
            backup?.AddBackupCDNCount();

        var requestUrl = attempt > UrlList.SWITCH_TO_BACKUP_RETRY && backup != null ? backup.GetBackupCDNUrl(_url) : _url;
        return Escape(requestUrl) + (AppendsRandomVersion ? "?v=" + RandomUtils.GetRandomVerStr() : "");
    }
}
