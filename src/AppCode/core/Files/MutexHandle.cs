using System.Text;
using Plugins.Base;

namespace Plugins.Utils;

/// <summary>Locks by name between the processes of a machine. A thread gives back what it has taken.</summary>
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

    /// <summary>Runs the action under the lock; false, and not run, when the last holder died with it.</summary>
    public static bool MutexLock(string mutexKey, Action? action)
    {
        var held = Take(mutexKey);
        if (held == null)
            return false;

        try
        {
            action?.Invoke();
            return true;
        }
        finally
        {
            MuteRelease(held);
        }
    }

    /// <summary>Waits for the lock; none when its last holder died with it.</summary>
    public static Mutex? MuteWaitOne(string mutexKey, bool isGlobal) => Take(EncodeMutexKey(mutexKey, false, isGlobal));

    public static void MuteRelease(Mutex? held)
    {
        if (held == null)
            return;

        held.ReleaseMutex();
        held.Dispose();
    }

    private static Mutex? Take(string key)
    {
        // The system takes neither slashes nor long names.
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
