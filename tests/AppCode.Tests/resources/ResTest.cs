using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Utils;

namespace AppCode.Tests.resources;

/// <summary>Base of tests with resources, which are updated once per frame. The tests pack their own bundles.</summary>
public abstract class ResTest : IDisposable
{
    private protected readonly TestGame _game;

    /// <param name="graphics">Null disables rendering.</param>
    protected ResTest(GraphicsDevice? graphics = null)
    {
        _game = new TestGame(graphics);
        SetVersions("", "");
        ResManagerConfig.SetUrlPrefix("");
        ResManagerConfig.basePath = "";
        new SceneObject("Steps").AddComponent<Stepper>();
        _game.RunFrames();
    }

    private protected static ResManager Manager => ResManager.Instance;

    private protected string Package => _game.Engine.Folders.Package;

    public virtual void Dispose() => _game.Dispose();

    /// <summary>Sets the version lists of the server and of the device, with one file per line.</summary>
    private protected static void SetVersions(string server, string local)
    {
        GameVersionMgr.Instance.InitLoadVersion(server);
        GameVersionMgr.Instance.MarkLoadDone();
        GameVersionMgr.Instance.InitLocalVersion(local);
    }

    /// <summary>A file's line in a version list.</summary>
    private protected static string Line(string path, byte[] content, int type, int revision = 7) =>
        $"{path},{MD5Hash.Get(content)},{content.Length},{revision},{type}";

    /// <summary>Writes a bundle into the package. By default, it contains a text file with its own path.</summary>
    private protected void Pack(string path, params (string Name, object Content)[] files)
    {
        var file = Path.Combine(Package, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, TestBundle.Pack(Path.ChangeExtension(path, null), files.Length == 0 ? [("text.txt", path)] : files));
    }

    private protected void Until(Func<bool> condition) => _game.RunFramesUntil(condition);

    private protected string[] Errors() =>
        [.. _game.Messages.Where(message => message.Kind != MessageKind.Info).Select(message => message.Text)];

    private protected bool HasLogged(string text) => _game.Messages.Any(message => message.Text.Contains(text));

    private sealed class Stepper : Component, IStep
    {
        void IStep.Step(in FrameTime time)
        {
            TimeHelper.Update();
            Manager.Update();
        }
    }
}
