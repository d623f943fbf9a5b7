using System.Text.Json;

namespace AppCode.Tests.game;

public sealed class TextsTests : GameScriptTest
{
    [Fact]
    public void Texts_HaveSamePlaceholdersInAllLanguages_AndChineseIsComplete()
    {
        var differences = Run("""
            local function valuesOf(text)
              local values = {}
              for value in (text or 'nothing'):gmatch '{%w+}' do values[#values + 1] = value end
              table.sort(values)
              return (text and '' or 'missing') .. table.concat(values)
            end

            local languages, found = require('Texts/Texts').languages, {}
            local english = languages[1].texts
            for _, language in ipairs(languages) do
              for key, text in pairs(language.texts) do
                if valuesOf(text) ~= valuesOf(english[key]) then found[#found + 1] = language.files .. ' has other {names} in ' .. key end
              end
              for key in pairs(language.files == 'Chinese' and english or {}) do
                if not language.texts[key] then found[#found + 1] = 'Chinese lacks ' .. key end
              end
            end
            return table.concat(found, ', ')
            """);

        Assert.Equal("", differences);
    }

    [Fact]
    public void IncompleteLanguage_FallsBackToEnglish()
    {
        Package["OwnTexts.lua"] = "return { ['main.city'] = 'Stadt' }";
        Run("""
            Texts = require 'Texts/Texts'
            table.insert(Texts.languages, { name = 'Own', files = 'Own' })
            Texts.Gather()
            Texts.Choose(Texts.languages[#Texts.languages])
            Texts.current = nil
            Texts.Load()
            """);

        Assert.Equal(["Stadt", "Armies", "ENG"], RunAll("return Texts 'main.city', Texts 'main.army', LanguageDefine.instance.languageStr"));
    }

    [Fact]
    public void TextFileWithoutReturn_IsNamedInError()
    {
        Package["EnglishArmyTexts.lua"] = "local texts = {}";

        Assert.Contains("EnglishArmyTexts.lua must return a table", (string?)Run("return select(2, pcall(require, 'Texts/Texts'))"));
    }

    [Fact]
    public void Language_FollowsSystem_UntilPlayerChoosesAnother()
    {
        Run($$"""
            Texts = require 'Texts/Texts'
            Texts.Load()

            -- A later version may add the system's language.
            table.insert(Texts.languages, { name = 'Own', files = 'Own', locale = '{{TestGame.Language}}' })
            Texts.Load()
            """);
        Assert.Equal("Own", Run("return Texts.current.files"));

        Assert.Equal("English", Run("Texts.Choose(Texts.languages[1]) Texts.Load() return Texts.current.files"));
    }

    [Fact]
    public void Amounts_UseSeparatorAndUnitsOfLanguage()
    {
        Run("Texts, Format = require 'Texts/Texts', require 'Texts/Format'");
        Assert.Equal(["950", "12,400", "1.4m"], RunAll("return Format.Amount(950), Format.Amount(12400), Format.Amount(1490000)"));
        Assert.Equal("140万", Run("Texts.Choose(Texts.languages[2]) return Format.Amount(1490000)"));
        Assert.Equal("12.400", Run("Texts.current.texts['amount.thousandsSeparator'] = '.' return Format.Amount(12400)"));
    }

    /// <summary>The loading screen finds the Chinese text of a tip by the English one.</summary>
    [Fact]
    public void Tips_HaveChineseTexts()
    {
        var tips = Read("Data/Loading/Loading.assetbundle/Loading.json").EnumerateObject()
            .Where(entry => entry.Value.GetProperty("type").GetInt32() == 3).Select(entry => entry.Value.GetProperty("content").GetString()!);
        var texts = Read("Driver/INContent.assetbundle/INContent.json");

        Assert.All(tips, tip => Assert.True(texts.TryGetProperty(tip, out _), tip));

        static JsonElement Read(string path) =>
            JsonDocument.Parse(File.ReadAllText(Repository.Find("game/" + path))).RootElement;
    }

    /// <summary>If a code isn't closed, all codes in its text become visible.</summary>
    [Fact]
    public void RichTextCodes_AreClosed_InAllTexts()
    {
        new SceneObject("text").AddComponent<Text>().AddComponent<RichText>();
        var broken = Run("""
            local rich, broken = Platform.SceneObject.Find('text'):GetComponent(RichText), {}
            for _, language in ipairs(require('Texts/Texts').languages) do
              for key, text in pairs(language.texts) do
                rich.text = text
                if rich.text:find '#n' then broken[#broken + 1] = key end
              end
            end
            return table.concat(broken, ' ')
            """);

        Assert.Equal("", broken);
    }

    [Fact]
    public void Lords_ReplyInChat_AndContinueAfterRestart()
    {
        Run("""
            Talk = require 'Game/Talk'
            Before, Heard = #Talk.Lines(), {}
            Talk.said:Add(function(line) Heard[#Heard + 1] = line.text or line.key end)
            Talk.Say 'Hello'
            for _ = 1, 20 do Talk.Step(1) end
            """);
        Assert.Equal("Hello talk.answer.1 talk.line.6", Run("return table.concat(Heard, ' ')"));
        Assert.Equal(3d, Run("return #Talk.Lines() - Before"));

        Run("""
            local json = require 'cjson'
            Talk.Load(json.decode(json.encode(Talk.Save())))
            Talk.Say 'Back again'
            Talk.Step(3)
            """);
        Assert.Equal("talk.answer.2", Run("return Talk.Lines()[#Talk.Lines()].key"));
    }
}
