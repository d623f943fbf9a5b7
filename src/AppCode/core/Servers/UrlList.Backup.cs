using Plugins.Base;

namespace Plugins.Common;

// The addresses move to the backup domain for good once the main one has failed too often.
public sealed partial class UrlList
{
    /// <summary>The attempt, counted from 0, after which a download reports the main domain.</summary>
    public const int SWITCH_TO_BACKUP_RETRY = 1;

    private const int BackupUseLimit = 3;

    public string? m_MainCDNDomain;
    public string? m_BackupCDNDomain;

    /// <summary>How many downloads had to turn to the backup domain, counted up to 4.</summary>
    public int m_UseBackupCount;

    public bool NeedUseBackupCDN() => useBackup.Length > 0;

    public bool NeedCheckBackupCDN() => NeedUseBackupCDN() && m_UseBackupCount < BackupUseLimit;

    public bool IsCurrentBackupCDN() => m_UseBackupCount >= BackupUseLimit;

    /// <summary>Counts a download that turns to the backup domain; the third one moves all addresses there.</summary>
    public void AddBackupCDNCount()
    {
        if (m_UseBackupCount > BackupUseLimit || ++m_UseBackupCount != BackupUseLimit)
            return;

        RefreshCDNDomain();
        if (m_MainCDNDomain != null)
            ReplaceUrl(m_MainCDNDomain, m_BackupCDNDomain!);
    }

    /// <summary>The address at the backup domain; the same one without a backup.</summary>
    public string GetBackupCDNUrl(string url)
    {
        RefreshCDNDomain();

        // The backup's name may hold the main one's, which must not be replaced again.
        return m_MainCDNDomain == null || (m_BackupCDNDomain!.Contains(m_MainCDNDomain) && url.Contains(m_BackupCDNDomain))
            ? url
            : url.Replace(m_MainCDNDomain, m_BackupCDNDomain);
    }

    /// <summary>The address at the domain that counts now.</summary>
    internal string AtPresentDomain(string url) => IsCurrentBackupCDN() ? GetBackupCDNUrl(url) : url;

    private void RefreshCDNDomain()
    {
        if (m_MainCDNDomain != null || useBackup.Length == 0)
            return;

        if (useBackup.Split('|') is [{ Length: > 0 } main, { Length: > 0 } backup])
        {
            (m_MainCDNDomain, m_BackupCDNDomain) = (main, backup);
            return;
        }

        BaseLogger.Warning("设置更新源失败 useBackup={0}", useBackup);
        useBackup = "";
    }
}
