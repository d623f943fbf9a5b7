using LuaInterface;
using Filter = WordFilter.WordFilter;

namespace AppCode.Tests.wordfilter;

public sealed class WordFilterTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose()
    {
        Filter.SetFilters(new Table(), null);
        _game.Dispose();
    }

    [Theory]
    [InlineData("bad", "", "xBADy", "bad", "x=y")]
    [InlineData("bad", "", "ｂａｄ", "bad", "=")]
    [InlineData("bad", "", "BAD bad", "bad", "= =")]
    [InlineData("bad", "", "badbad", "bad", "==")]
    [InlineData("bad", "", "⑫ bad ⑫", "bad", "⑫ = ⑫")]
    [InlineData("2b", "", "a⑫b", "2b", "a=")]
    [InlineData("a", "", "xaaＡy", "a", "x==Ａy")]
    [InlineData("ab", "cab", "cab", null, "cab")]
    [InlineData("ab", "cab", "xab cab", "ab", "x= cab")]
    [InlineData("ab", "cab cabd", "cabd", null, "cabd")]
    [InlineData("ab", "abab", "abab", null, "ab=")]
    [InlineData("ab", "xyz", "ab", "ab", "=")]
    [InlineData("a", "cat", "cat a", "a", "cat =")]
    [InlineData("bad ba", "", "bad bat", "bad", "= =t")]
    [InlineData("法轮", "", "我法輪", "法轮", "我=")]
    [InlineData("bad", "", "good", null, "good")]
    [InlineData("bad", "", "", null, "")]
    public void Filters_ReportAndMaskWords_ExceptInAllowedPhrases(
        string words, string phrases, string message, string? found, string masked)
    {
        var list = words.Split(' ');
        Filter.SetFilters(Table.Array(list), phrases == "" ? new Table() : new Table { [list[0]] = Table.Array(phrases.Split(' ')) });

        Assert.Equal(found, Filter.IsFilter(message));
        Assert.Equal(masked, Filter.ReplaceFilter(message, "=+"));
        Assert.Null(Filter.IsFilter(message, list));
        Assert.Equal(message, Filter.ReplaceFilter(message, "=", list));
    }

    [Fact]
    public void SetFilters_ReplacesAllWords_AndDropsEmptyOnes()
    {
        Filter.SetFilters(Table.Array("a", "bad", ""), new Table { ["bad"] = Table.Array("badge") });
        Filter.SetFilters(Table.Array("bad", "", 12.0), new Table());

        Assert.Null(Filter.IsFilter("a"));
        Assert.Equal("bad", Filter.IsFilter("badge"));
        Assert.Equal("12", Filter.IsFilter("⑫"));
        Assert.Throws<ArgumentException>(() => Filter.SetFilters(new Table(), new Table { ["a"] = "text" }));
    }

    [Theory]
    [InlineData("""[{"reg":"\/a\\d\/u"},{"reg":"\/^b\/u"}]""", "xa1", "b", "ab")]
    [InlineData("""[{"reg": "\/a\/u"}]""", "/a", "x/a", "a")]       // only the closing slash is found
    public void ParseFakeRegexes_RemovesSlashesAroundPattern(string json, string first, string second, string clean)
    {
        var regexes = Filter.ParseFakeRegexes(json)!;

        Assert.Contains(regexes, regex => regex.FindMatch(first) != null);
        Assert.Contains(regexes, regex => regex.FindMatch(second) != null);
        Assert.DoesNotContain(regexes, regex => regex.FindMatch(clean) != null);
    }

    [Theory]
    [InlineData("<html>")]
    [InlineData("{}")]
    [InlineData("""[{"reg":"a"},{"reg":"b"},{"reg":"("}]""")]
    [InlineData("""[{"reg":"a"},{"other":"b"}]""")]
    [InlineData("""[{"reg":null}]""")]
    [InlineData("""[1]""")]
    public void ParseFakeRegexes_ReturnsNull_WhenAnyPatternIsInvalid(string json) => Assert.Null(Filter.ParseFakeRegexes(json));

    [Fact]
    public void RefreshFakeRegexes_KeepsOldPatterns_UntilValidOnesArrive()
    {
        _ = new SceneObject("MonoObject");
        using var server = new ListServer { Body = """[{"reg":"\/fake\\d\/u"}]"""u8.ToArray() };
        Assert.False(Filter.IsFakePass("fake1"));

        void Refresh(Func<bool> isDone)
        {
            Filter.RefreshFakeRegexes(server.Address + "filter");
            _game.RunFramesUntil(isDone, speed: 0);
        }

        Refresh(() => Filter.IsFakePass("a fake1"));
        Assert.True(Filter.IsFakePass("a fake1"));

        server.Body = """[{"reg":"("}]"""u8.ToArray();
        Refresh(() => _game.Messages.Count(message => message.Text.Contains("download successful")) == 2);
        Assert.True(Filter.IsFakePass("a fake1"));
    }

    /// <summary>A table as scripts pass it: either an array or pairs.</summary>
    private sealed class Table : Dictionary<string, object>, ILuaTable
    {
        private object?[] _array = [];

        public bool IsReleased => false;

        public int Length => _array.Length;

        object? ILuaTable.this[string key]
        {
            get => this.GetValueOrDefault(key);
            set => this[key] = value!;
        }

        object? ILuaTable.this[int index]
        {
            get => _array[index - 1];
            set => _array[index - 1] = value;
        }

        public static Table Array(params object?[] values) => new() { _array = values };

        public object?[] ToArray() => _array;

        public IEnumerable<KeyValuePair<object, object?>> Pairs() =>
            this.Select(pair => new KeyValuePair<object, object?>(pair.Key, pair.Value));

        public object?[] CallMethod(string name, params ReadOnlySpan<object?> args) => throw new NotSupportedException();

        public void Dispose()
        {
        }
    }
}
