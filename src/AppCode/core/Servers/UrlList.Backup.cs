using Plugins.Base;

namespace Plugins.Common;

// If the main domain has failed too often, all URLs are switched to the backup domain permanently.
public sealed partial class UrlList
{
    /// <summary>Index of the last attempt that uses the main domain, starting at 0.</summary>
    public const int SWITCH_TO_BACKUP_RETRY = 1;

    private const int BackupUseLimit = 3;

    public string? m_MainCDNDomain;
    public string? m_BackupCDNDomain;

    /// <summary>Number of downloads that had to use the backup domain. Counting stops at 4.</summary>
    public int m_UseBackupCount;

    public bool NeedUseBackupCDN() => useBackup.Length > 0;

    public bool NeedCheckBackupCDN() => NeedUseBackupCDN() && m_UseBackupCount < BackupUseLimit;

    public bool IsCurrentBackupCDN() => m_UseBackupCount >= BackupUseLimit;

    /// <summary>Counts a download that switches to the backup domain. The third such download switches all URLs.</summary>
    public void AddBackupCDNCount()
    {
        if (m_UseBackupCount > BackupUseLimit || ++m_UseBackupCount != BackupUseLimit)
            return;

        RefreshCDNDomain();
        if (m_MainCDNDomain != null)
            ReplaceUrl(m_MainCDNDomain, m_BackupCDNDomain!);
    }

    /// <summary>The URL on the backup domain. Returns the URL unchanged if there is no backup domain.</summary>
    public string GetBackupCDNUrl(string url)
    {
        RefreshCDNDomain();

        // If the backup domain's name contains the main domain's name, replacing it again would corrupt the URL.
        return m_MainCDNDomain == null || (m_BackupCDNDomain!.Contains(m_MainCDNDomain) && url.Contains(m_BackupCDNDomain))
            ? url
            : url.Replace(m_MainCDNDomain, m_BackupCDNDomain);
    }

    /// <summary>The URL on the domain that is currently used.</summary>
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
