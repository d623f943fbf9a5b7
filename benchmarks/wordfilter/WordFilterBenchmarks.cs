/*
 * Measures FWFilter on chat lines without forbidden words: checking them, checking them while
 * another thread replaces the word list, and masking them. Run creates the words and lines from
 * one seeded generator and keeps only lines that the filter accepts. It then compares the time
 * with a list a tenth as long, and finally measures masking with two new filters.
 */
using System.Diagnostics;
using WordFilter;

namespace Bench;

/// <summary>Checks clean chat lines of 100 characters, with look-alike characters and separators enabled.</summary>
internal static class WordFilterBenchmarks
{
    private const int WordCount = 50_000;
    private const int LineLength = 100;
    private const int LineCount = 256;
    private const string Punctuation = " ,!。，！？~";

    public static void Run()
    {
        // The words, white words and lines are drawn from this one sequence, so an additional call
        // in between changes all the data after it.
        var random = new Random(7);
        var words = CreateWords(random, WordCount);
        var filter = new FWFilter { UseConvertChinese = true, UseConvertNumber = true, UseWhiteWords = true };
        filter.InitSkipWords(true, 4, FWFilter.DEFAULT_SKIP_LIST);
        filter.SetWhiteWords(CreateWords(random, 500));
        filter.SetBlackWords(words);

        // Enough lines to defeat the CPU's branch predictor and caches.
        var lines = new List<string>();
        while (lines.Count < LineCount)
        {
            var line = CreateText(random, LineLength, 2, 0.1);
            // A null result means that the line is clean. Others are dropped, so a check can't end
            // early at a match.
            if (filter.IsForbidden(line, false) == null)
                lines.Add(line);
        }

        // One call checks all 256 lines, hence the division by LineCount in the results.
        void Check()
        {
            foreach (var line in lines)
                filter.IsForbidden(line, false);
        }

        var largeList = Measure.Nanoseconds(Check, 100) / LineCount;
        Measure.ReportAtMost("clean chat line, 50,000 words", largeList, "ns", 1000);
        Measure.ReportAtMost("clean chat line: allocated", Measure.AllocatedBytes(Check) / LineCount, "bytes", 0);
        Measure.ReportAtMost("slowest check of 10,000 while the words are replaced", MeasureSlowestCheck(filter, words, lines), "µs", 1000);

        filter.SetBlackWords(words.Take(WordCount / 10));
        var smallList = Measure.Nanoseconds(Check, 100) / LineCount;
        // Ten times the words may take at most three times as long: 600 ns against 300 ns gives 2.
        Measure.ReportAtMost("clean chat line, 50,000 words compared with 5,000", largeList / smallList, "times", 3);

        MeasureMasking("plain", new FWFilter(), words, lines);
        var full = new FWFilter { UseConvertChinese = true, UseConvertNumber = true };
        full.InitSkipWords(true, 4, FWFilter.DEFAULT_SKIP_LIST);
        MeasureMasking("with look-alikes and separators", full, words, lines);
    }

    /// <summary>Masks each line, as the chat does.</summary>
    private static void MeasureMasking(string kind, FWFilter filter, string[] words, List<string> lines)
    {
        filter.SetBlackWords(words.Take(20_000));
        var nanoseconds = Measure.Nanoseconds(
            () =>
            {
                foreach (var line in lines)
                    filter.ReplaceForbidden(line, '*', null, false);
            },
            100);
        Measure.ReportAtMost($"masking a clean line, 20,000 words, {kind}", nanoseconds / LineCount, "ns", 1000);
    }

    /// <summary>
    /// The upper bound is exclusive, so words have two to five characters. No punctuation rate is
    /// given, so they contain none.
    /// </summary>
    private static string[] CreateWords(Random random, int count) =>
        [.. Enumerable.Range(0, count).Select(_ => CreateText(random, random.Next(2, 6), 1.5))];

    /// <summary>
    /// The 99.99th percentile of the check times in microseconds. The slowest ones are ignored, as a busy machine delays every program now
    /// and then.
    /// </summary>
    private static double MeasureSlowestCheck(FWFilter filter, string[] words, List<string> lines)
    {
        using var stop = new CancellationTokenSource();
        // Replaces the list with the same words without a pause, so the checks below overlap with
        // replacements while their expected result stays the same.
        var replacing = Task.Run(() =>
        {
            while (!stop.IsCancellationRequested)
                filter.SetBlackWords(words);
        });
        var times = new double[1_000_000];
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            filter.IsForbidden(lines[i % lines.Count], false);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMicroseconds;
        }

        stop.Cancel();
        // Waits for the last replacement, so that the caller can set another list without a
        // competing thread. An exception in the task also surfaces here.
        replacing.Wait();
        Array.Sort(times);
        // The times are in ascending order and 1,000,000 / 10,000 = 100, so this is the 100th
        // slowest; the 99 slower ones are ignored.
        return times[^(times.Length / 10_000)];
    }

    /// <summary>Random text from 3,000 Chinese characters, with some punctuation.</summary>
    /// <param name="skew">How unevenly the characters are distributed; 1 is uniform.</param>
    private static string CreateText(Random random, int length, double skew, double punctuationRate = 0) => string.Create(length, 0, (text, _) =>
    {
        foreach (ref var c in text)
        {
            // Raising a number below 1 to a power above 1 favors small indexes: with a skew of 2,
            // 0.5 becomes 0.25 and thus index 750, so half of the characters come from the first
            // quarter. The index stays below 3,000, and the factor 7 spreads the characters over a
            // wider range of codes. With a rate of 0, the first condition is never true.
            c = random.NextDouble() < punctuationRate
                ? Punctuation[random.Next(Punctuation.Length)]
                : (char)('\u4E00' + 7 * (int)(3000 * Math.Pow(random.NextDouble(), skew)));
        }
    });
}
