namespace AppCode.Tests.game;

public sealed class LettersTests : GameScriptTest
{
    public LettersTests() => Run("Letters, Stores = require 'Game/Letters', require 'Game/Stores' require('Game/Realm').Load()");

    [Fact]
    public void Letters_DoNotRepeat_UntilAllHaveArrived()
    {
        Run("""
            Seen, Repeated, News = {}, 0, #require 'Tables/NewsTable'
            Letters.arrived:Add(function(letter) Repeated = Repeated + (Seen[letter.id] and 1 or 0) Seen[letter.id] = true end)
            for _ = 1, News - 1 do Letters.Step(1000) end
            """);
        Assert.Equal([0d, true, null], RunAll("return Repeated, News > 6, Seen.friend"));

        Run("""
            Lords, Texts, Known = require 'Game/Lords', require 'Texts/Texts', {}
            Lords.Befriend(Lords.At(0, 6))
            Letters.arrived:Add(function(letter)
              local key = ('letter.%s.again'):format(letter.id)
              Known[letter.id] = letter.comesAgain and Texts(key) ~= key
            end)
            for _ = 1, News do Letters.Step(1000) end
            First = {}
            for id, isKnown in pairs(Known) do if not isKnown then table.insert(First, id) end end
            """);
        Assert.Equal("friend", Run("return table.concat(First, ' ')"));
    }

    [Fact]
    public void ReadAll_CountsEveryLetter()
    {
        Run("Letters.changed:Add(function() Shown = Letters.CountUnread() end) for _ = 1, 3 do Letters.Step(1000) Letters.Step(1) end");
        Assert.Equal(4d, Run("return Shown"));

        Run("Letters.ReadAll() Letters.ReadAll()");
        Assert.Equal([0d, 4d], RunAll("return Shown, Letters.CountRead()"));
    }

    [Fact]
    public void Letter_ListsItsGoods_AndWhetherStoresWereFull()
    {
        Run("Coins = Stores.Get 'coin' Letters.Step(1000) Stores.AddUncapped { food = Stores.capacity }");
        Run("for _ = 1, 2 do Letters.Step(1000) end Latest, _, First = unpack(Letters.All())");

        Assert.Equal([60d, true, false], RunAll("return Latest.values.food, Latest.wasFull, First.wasFull"));
        Assert.Equal(12d, Run("return Stores.Get 'coin' - Coins"));
    }

    /// <summary>The whole realm is saved every few seconds, so it has to stay small.</summary>
    [Fact]
    public void OldLettersAndChatLines_AreDeleted()
    {
        Run("Talk = require 'Game/Talk' for _ = 1, 99 do Letters.Step(1000) Talk.Say 'Hail' end");

        Assert.Equal([30d, 60d], RunAll("return #Letters.All(), #Talk.Lines()"));
    }
}
