using System.Reflection;
using WordFilter;

namespace AppCode.Tests.wordfilter;

public sealed class FWFilterAdapterTests : IDisposable
{
    public FWFilterAdapterTests() => ResetFilter();

    public void Dispose() => ResetFilter();

    /// <summary>Resets the filter, which is global.</summary>
    internal static void ResetFilter() =>
        typeof(FWFilterAdapter).GetField("s_filter", BindingFlags.NonPublic | BindingFlags.Static)!.SetValue(null, null);

    [Fact]
    public void Filter_AcceptsAllText_BeforeInit()
    {
        FWFilterAdapter.UseWhiteWords = true;
        FWFilterAdapter.AddBlackWord("ab");
        FWFilterAdapter.AddRegex("a");

        Assert.Null(FWFilterAdapter.IsForbidden("ab", true, null));
        Assert.Equal("ab", FWFilterAdapter.ReplaceForbidden("ab", null, null, true, null));
        Assert.False(FWFilterAdapter.IsRegicesMatched("ab"));
        Assert.False(FWFilterAdapter.UseWhiteWords);
        Assert.Equal(0, FWFilterAdapter.MaxSkipLength);
        Assert.Equal("Ａ②", FWFilterAdapter.ToNormalString("Ａ②"));
        Assert.Equal("A2", FWFilterAdapter.ToNormalString("Ａ②", true, false));
    }

    [Fact]
    public void Init_IsIgnored_AfterFirstCall()
    {
        FWFilterAdapter.Init(true, true, true, true, 3, null);
        FWFilterAdapter.Init(false, false, false, false, 0, "x");
        FWFilterAdapter.AddBlackWords(["ab"]);
        FWFilterAdapter.Dispose();

        Assert.True(FWFilterAdapter.UseConvertNumber && FWFilterAdapter.UseConvertChinese && FWFilterAdapter.UseWhiteWords);
        Assert.Equal(269, FWFilterAdapter.SkipList!.Distinct().Count());
        Assert.Equal("a★☆b", FWFilterAdapter.IsForbidden("a★☆b", false, null));
        FWFilterAdapter.MaxSkipLength = 1;
        Assert.Null(FWFilterAdapter.IsForbidden("a★☆b", false, null));
    }

    [Theory]
    [InlineData(null, null, "x**")]
    [InlineData("", null, "x**")]
    [InlineData("=+", null, "x==")]
    [InlineData("=", "", "x")]
    public void ReplaceForbidden_UsesOnlyFirstMaskCharacter(string? replaceChar, string? replaceString, string masked)
    {
        FWFilterAdapter.Init(false, false, true, false, 0, null);
        FWFilterAdapter.SetWhiteWords([]);
        FWFilterAdapter.SetBlackWords(["ab"]);

        Assert.Equal("xab", FWFilterAdapter.ReplaceForbidden("xab", replaceChar, replaceString, false, ["xab"]));
        Assert.Null(FWFilterAdapter.IsForbidden("xab", false, ["xab"]));
        Assert.Equal(masked, FWFilterAdapter.ReplaceForbidden("xab", replaceChar, replaceString, false, null));
    }
}
