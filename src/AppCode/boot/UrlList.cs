using Plugins.Base;

namespace Plugins.Common;

/// <summary>The content server's addresses, and their move to the backup domain once the main one has failed too often.</summary>
[LuaVisible]
public sealed partial class UrlList
{
    /// <summary>The attempt, counted from 0, after which a download reports the main domain.</summary>
    public const int SWITCH_TO_BACKUP_RETRY = 1;

    private const int SWITCH_TO_BACKUP_LIMIT = 3;

    public string baseUrl = "";
    public string configFileUrl = "";
    public string updateFileUrl = "";
    public string updateUrl = "";
    public string updatePacakgeUrl = "";

    /// <summary>The main and the backup domain with a "|" between them; empty without a backup.</summary>
    public string useBackup = "";

    public string? m_MainCDNDomain;
    public string? m_BackupCDNDomain;

    /// <summary>How many downloads had to turn to the backup domain, counted up to 4.</summary>
    public int m_UseBackupCount;

    public bool NeedUseBackupCDN() => useBackup.Length > 0;

    public bool NeedCheckBackupCDN() => NeedUseBackupCDN() && m_UseBackupCount < SWITCH_TO_BACKUP_LIMIT;

    public bool IsCurrentBackupCDN() => m_UseBackupCount >= SWITCH_TO_BACKUP_LIMIT;

    /// <summary>Counts a download that turns to the backup domain; the third one moves all addresses there.</summary>
    public void AddBackupCDNCount()
    {
        if (m_UseBackupCount > SWITCH_TO_BACKUP_LIMIT || ++m_UseBackupCount != SWITCH_TO_BACKUP_LIMIT)
            return;

        RefreshCDNDomain();
        if (m_MainCDNDomain != null)
            ReplaceUrl(m_MainCDNDomain, m_BackupCDNDomain!);
    }

    /// <summary>The address at the backup domain; the same one without a backup.</summary>
    public string GetBackupCDNUrl(string url)
    {
        RefreshCDNDomain();
        return m_MainCDNDomain == null ? url : url.Replace(m_MainCDNDomain, m_BackupCDNDomain);
    }

    public void ReplaceUrl(string fromStr, string toStr)
    {
        baseUrl = baseUrl.Replace(fromStr, toStr);
        configFileUrl = configFileUrl.Replace(fromStr, toStr);
        updateFileUrl = updateFileUrl.Replace(fromStr, toStr);
        updateUrl = updateUrl.Replace(fromStr, toStr);
        updatePacakgeUrl = updatePacakgeUrl.Replace(fromStr, toStr);
    }

    private void RefreshCDNDomain()
    {
        if (m_MainCDNDomain != null || useBackup.Length == 0)
            return;

        if (useBackup.Split('|') is [{ Length: > 0 } main, var backup])
        {
            (m_MainCDNDomain, m_BackupCDNDomain) = (main, backup);
            return;
        }

        BaseLogger.Warning("设置更新源失败 useBackup={0}", useBackup);
        useBackup = "";
    }
}
