using AppCode.Tests.lua;
using LuaInterface;

namespace AppCode.Tests.wordfilter;

/// <summary>The script interface of the filters. Only scripts use them.</summary>
public sealed class ScriptCallTests : ScriptTest
{
    [Fact]
    public void Scripts_CanCheckAndMaskText()
    {
        FWFilterAdapterTests.ResetFilter();
        var results = RunAll("""
            local filter = WordFilter.FWFilterAdapter
            filter.Init(true, true, true, true, 3, nil)
            filter.SetBlackWords({ 'fuck', '法轮' })
            filter.SetWhiteWords({})
            filter.AddRegex('\\d{5}')
            filter.UseWhiteWords = true
            return filter.IsForbidden('hello', true, nil),
                filter.IsForbidden('我法-輪', true, nil),
                filter.ReplaceForbidden('oh ｆ!ⓤⒸ ｋ, １２３４５', nil, nil, true, nil),
                filter.ReplaceForbidden('fuck', nil, '<>', false, { 'fuck' }),
                filter.ToNormalString('②'),
                filter.ToNormalString('②', false, true),
                filter.DecryptData('abc'),
                filter.MaxSkipLength
            """);
        FWFilterAdapterTests.ResetFilter();

        Assert.Equal(new object?[] { null, "法-轮", "oh*******, *****", "fuck", "2", "②", null, 3.0 }, results);
        Assert.Throws<LuaException>(() => Run("WordFilter.FWFilterAdapter.ToNormalString('a', true)"));
    }

    [Fact]
    public void OldFilter_AcceptsTablesOfWordsAndPhrases()
    {
        var results = RunAll("""
            local filter = WordFilter.WordFilter
            filter.SetFilters({ 'bad', 'x', 12 }, { bad = { 'badge' }, x = { 'fox' } })
            return filter.IsFilter('a badge, a fox'), filter.IsFilter('x', nil), filter.IsFilter('⑫'), filter.IsFilter('bad', { 'bad' }),
                filter.ReplaceFilter('a BAD fox x', '*'), filter.ToNormalString(' 漢 ', 1), filter.IsFakePass('a')
            """);

        Assert.Equal(new object?[] { null, "x", "12", null, "a * fox *", "汉", false }, results);
        var exception = Assert.Throws<LuaException>(() => Run("WordFilter.WordFilter.IsFilter()"));
        Assert.Contains("invalid arguments to method: WordFilter.WordFilter.IsFilter", exception.Message);
    }
}
