namespace Platform.Tests.Rendering;

public class ShaderTests
{
    [Fact]
    public void Shader_UsesHighestAllowedDetailLevel_ElseLowest()
    {
        var shader = new Shader("file", """
            #name Unit/Shadow
            #queue 2100
            #blend add
            #detail 100
            #fragment
            void main() { pixel = vec4(1); }
            #detail 200
            #depthWrite off
            #fragment
            void main() { pixel = vec4(2); }
            #pass
            #fragment
            void main() { pixel = vec4(3); }
            """);

        Assert.Equal(("Unit/Shadow", 2100), (shader.Name, shader.RenderQueue));
        Assert.Equal(2, shader.Passes.Length);
        Assert.Equal((BlendMode.Add, false), (shader.Passes[1].BlendMode, shader.Passes[1].WritesDepth));

        shader.MaxDetail = 100;
        Assert.Contains("vec4(1)", Assert.Single(shader.Passes).FragmentCode);
        Assert.True(shader.Passes[0].WritesDepth);

        shader.MaxDetail = 0;
        Assert.Contains("vec4(1)", Assert.Single(shader.Passes).FragmentCode);
    }

    [Theory]
    [InlineData("#blend sideways", "line 1: \"blend sideways\" is not understood.")]
    [InlineData("#depthWrite onn", "line 1: \"depthWrite onn\" is not understood.")]
    [InlineData("\n#queu 3000", "line 2: \"#queu 3000\" is not a directive; code belongs below #vertex or #fragment.")]
    [InlineData("// comment\n\n/* longer\n   comment */", null)]
    public void InvalidShaderHeader_IsLogged_AndShaderIsUnsupported(string header, string? error)
    {
        using var game = new TestGame();
        var shader = new Shader("odd", header + "\n#fragment\nvoid main() { }");

        Assert.Equal(error == null, shader.IsSupported);
        Assert.Equal(error == null ? [] : [(MessageKind.Error, "Shader odd: " + error)], game.Messages);
    }

    [Fact]
    public void UnknownMaterialProperties_AreKept()
    {
        var material = new Material(Shader.Find("Unlit"));
        material.SetFloat("_Unknown", 3);

        Assert.False(material.HasProperty("_Unknown"));
        Assert.True(material.HasProperty("_Color"));
        Assert.Equal(3, new Material(material).Properties.GetFloat(Shader.PropertyId("_Unknown")));
        Assert.Null(Shader.Find("no such shader"));
    }
}
