using GameEngine.SoundNS;

namespace AppCode.Tests.presentation.Sound;

public sealed class ClickSoundTests : SoundTest
{
    private readonly SceneObject _screen;

    public ClickSoundTests()
    {
        InitAndWait();
        _screen = new SceneObject("screen");
    }

    [Fact]
    public void BindButtonSound_IncludesCopies_ButNotExcludedButtons()
    {
        var (ok, silent, press) = (Add<Button>("ok"), Add<Button>("outside"), Add<UButton>("press"));
        SoundManager.BindButtonSound(_screen, Click, ["outside"]);
        SoundManager.BindButtonSound(_screen, Theme, null);
        silent.OnClick.Invoke();
        Assert.Equal(2, Voices.Count);

        SoundManager.StopAllEvents();
        _game.RunFrames(2);
        ok.OnClick.Invoke();
        press.onClick.Invoke();
        ok.SceneObject.Instantiate().GetComponent<Button>()!.OnClick.Invoke();
        Assert.Equal(3, Voices.Count);
    }

    [Fact]
    public void Toggles_PlaySound_OnEachChange()
    {
        var toggle = Add<Toggle>("toggle");
        SoundManager.BindToggleSound(_screen, Click, null);
        toggle.IsOn = true;
        toggle.IsOn = false;

        Assert.Equal(2, Voices.Count);
    }

    [Fact]
    public void Toggles_AreSilent_WhileScreenIsHidden()
    {
        _screen.SetActive(false);
        var toggle = Add<Toggle>("toggle");
        toggle.OnValueChanged.AddListener(_ => _screen.SetActive(false));
        SoundManager.BindToggleSound(_screen, Click, null);
        toggle.IsOn = true;
        Assert.Empty(Voices);

        _screen.SetActive(true);
        toggle.IsOn = false;
        Assert.Single(Voices);

        _game.RunFrames();
        toggle.IsOn = true;
        Assert.Single(Voices);
    }

    private T Add<T>(string name) where T : Component, new()
    {
        var control = new SceneObject(name);
        control.AddComponent<UIRect>();
        control.Transform.SetParent(_screen.Transform, false);
        return control.AddComponent<T>();
    }
}
