namespace AppCode.Tests.sample;

public sealed class TextsTests : SampleTest
{
    [Fact]
    public void Languages_HaveTheSameTextsWithTheSameValues()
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
              for _, pair in ipairs { { english, language.texts }, { language.texts, english } } do
                for key, text in pairs(pair[1]) do
                  if valuesOf(text) ~= valuesOf(pair[2][key]) then found[#found + 1] = key end
                end
              end
            end
            return table.concat(found, ' ')
            """);

        Assert.Equal("", differences);
    }
}
