using System.Globalization;

/// <summary>Dates in the game's time zone, UTC+8, regardless of the device's settings. Timestamps are in Unix seconds.</summary>
[LuaVisible]
public static class TimeUtils
{
    private const int SecondsPerDay = 86400;

    /// <summary>Unused; kept for the scripts.</summary>
    public static bool hot_func_test;

    /// <summary>Timestamp 0 in UTC+8.</summary>
    private static readonly DateTime s_epoch = new(1970, 1, 1, 8, 0, 0);

    /// <summary>The current timestamp.</summary>
    public static double UnixTimeStamp => (Engine.Current.Clock.UtcNow - DateTimeOffset.UnixEpoch).TotalSeconds;

    public static DateTime GetDateTime(double timeStamp) => s_epoch.AddSeconds(timeStamp);

    public static DateTime ToLocalTime(DateTime dateTime) => dateTime.AddHours(8);

    /// <summary>The timestamp of a date in UTC+8.</summary>
    public static double GetTimeByDate(string date) =>
        (DateTime.Parse(date, CultureInfo.CurrentCulture) - s_epoch).TotalSeconds;

    /// <summary>Seconds since midnight.</summary>
    public static int GetTodaySeconds(double timeStamp) => (int)GetDateTime(timeStamp).TimeOfDay.TotalSeconds;

    /// <summary>Seconds since Monday, 00:00.</summary>
    public static int GetThisWeekSeconds(double timeStamp) =>
        (GetWeekday(GetDateTime(timeStamp)) - 1) * SecondsPerDay + GetTodaySeconds(timeStamp);

    /// <param name="week">1 is Monday, 7 is Sunday.</param>
    /// <param name="dayOfYear">Starts at 1.</param>
    public static void GetDateTimeSplit(
        double timeStamp, out int year, out int month, out int day,
        out int hour, out int minute, out int second, out int week, out int dayOfYear)
    {
        var date = GetDateTime(timeStamp);
        (year, month, day) = date;
        (hour, minute, second) = (date.Hour, date.Minute, date.Second);
        week = GetWeekday(date);
        dayOfYear = date.DayOfYear;
    }

    public static string GetChatTimeString(double timeStamp) =>
        GetDateTime(timeStamp).ToString("MM-dd  HH：mm", CultureInfo.InvariantCulture);

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void BeginHotFuncTest(string name)
    {
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void EndHotFunctest(float check_time)
    {
    }

    private static int GetWeekday(DateTime date) => date.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)date.DayOfWeek;
}
