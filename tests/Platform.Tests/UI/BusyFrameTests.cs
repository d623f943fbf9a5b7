using System.Collections;

namespace Platform.Tests.UI;

public sealed class BusyFrameTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void Frame_WithManyWidgetsTasksAndTweens_AllocatesNothing()
    {
        for (var i = 0; i < 200; i++)
            AddWidget(i);
        for (var i = 0; i < 50; i++)
        {
            _screen.Add<Image>("sprite", _screen.Root, i * 20, 300, 20, 20).AddComponent<Mover>();
            _screen.Game.Engine.Tweens.Move(new SceneObject("thing").Transform, Vector3.One, 1000, i % 36);
        }

        var host = new SceneObject("host").AddComponent<Mover>();
        for (var i = 0; i < 200; i++)
            host.StartCoroutine(Wait());
        _screen.MoveTo(500, 310);
        _screen.Game.RunFrames(50);
        var before = GC.GetAllocatedBytesForCurrentThread();

        _screen.Game.RunFrames(50);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private void AddWidget(int number)
    {
        var back = _screen.Add<Image>("widget", _screen.Root, number % 20 * 60, number / 20 * 60, 58, 58);
        _screen.Add<Text>("text", back.UIRect).Content = $"text {number}";
        switch (number % 5)
        {
            case 0:
                back.AddComponent<Button>();
                break;
            case 1:
                back.AddComponent<Slider>().HandleRect = _screen.Add<Image>("handle", back.UIRect).UIRect;
                break;
            case 2:
                back.AddComponent<ScrollView>().Content = _screen.Add<Image>("content", back.UIRect, 0, 0, 58, 300).UIRect;
                break;
            case 3:
                back.AddComponent<ShapeMask>();
                break;
            case 4:
                back.AddComponent<HorizontalLayoutGroup>();
                break;
        }
    }

    private static IEnumerator Wait()
    {
        while (true)
            yield return null;
    }

    private sealed class Mover : Component, IStep
    {
        public void Step(in FrameTime time) => Transform.LocalPosition += new Vector3(0.5f, 0, 0);
    }
}
