using System.Text;
using Plugins.Base;

namespace Plugins.Utils;

/// <summary>Named mutexes, which work across processes. The thread that acquired a mutex must release it.</summary>
public static class MutexHandle
{
    private const string GlobalMuteKeyPrefix = "Global\\";
    private const string LocalMuteKeyPrefix = "Local\\";

    public static string EncodeMutexKey(string mutexKey, bool isFile, bool isGlobal)
    {
        var key = isFile ? "FILE\\" + mutexKey : mutexKey;
        return (isGlobal ? GlobalMuteKeyPrefix : LocalMuteKeyPrefix) + Convert.ToBase64String(Encoding.UTF8.GetBytes(key));
    }

    public static bool MutexLockFile(string filePath, Action? action, bool isGlobal) =>
        MutexLock(EncodeMutexKey(filePath, true, isGlobal), action);

    /// <summary>
    /// Runs an action while holding the mutex. Returns false without running it if the previous owner ended without releasing the mutex.
    /// </summary>
    public static bool MutexLock(string mutexKey, Action? action)
    {
        var mutex = Acquire(mutexKey);
        if (mutex == null)
            return false;

        try
        {
            action?.Invoke();
            return true;
        }
        finally
        {
            MuteRelease(mutex);
        }
    }

    /// <summary>Waits for the mutex. Returns null if the previous owner ended without releasing it.</summary>
    public static Mutex? MuteWaitOne(string mutexKey, bool isGlobal) => Acquire(EncodeMutexKey(mutexKey, false, isGlobal));

    public static void MuteRelease(Mutex? mutex)
    {
        if (mutex == null)
            return;

        mutex.ReleaseMutex();
        mutex.Dispose();
    }

    private static Mutex? Acquire(string key)
    {
        // Hashed, since the system's mutex names must be short and can't contain slashes.
        var prefix = key.StartsWith(GlobalMuteKeyPrefix, StringComparison.Ordinal) ? GlobalMuteKeyPrefix : LocalMuteKeyPrefix;
        var mutex = new Mutex(false, prefix + MD5Hash.Get(key));
        try
        {
            mutex.WaitOne();
            return mutex;
        }
        catch (AbandonedMutexException exception)
        {
            BaseLogger.Error(exception.Message);
            MuteRelease(mutex);
            return null;
        }
    }
}
