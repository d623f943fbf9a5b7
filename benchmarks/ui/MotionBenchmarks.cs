/*
 * Measures UI elements that must be repositioned whenever the world camera moves: labels bound to
 * objects through UIFollowTargetMgr, and texts from FlyTextMgr. Run creates an orthographic UI
 * camera, a world camera that looks at the origin, and one canvas, which both measurements use in
 * turn. In each, a local RunFrame first moves the camera, then updates the positions and finally
 * runs an engine frame. Without the camera movement, an update could find nothing to do.
 */
using GameEngine.GameUse;
using GameEngine.Utils;

namespace Bench.UI;

/// <summary>UI elements that follow positions on the map: city names, and rewards that fly up.</summary>
internal static class MotionBenchmarks
{
    private const int NameCount = 300;
    private const int RewardCount = 100;

    /// <summary>The duration of the animations in seconds. None of them ends during the measurement.</summary>
    private const float Duration = 100_000;

    /// <summary>
    /// Counts the calls of Move across both measurements. Only whether it is even or odd matters.
    /// </summary>
    private static int s_frame;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        var root = new SceneObject("UIRoot").Transform;
        var uiCamera = AddCamera("UICamera", new Vector3(0, 0, -100), root);
        uiCamera.IsOrthographic = true;
        var worldCamera = AddCamera("3DCamera", new Vector3(0, 50, -50), null);
        worldCamera.Transform.LookAt(Vector3.Zero);
        // Takes no arguments, so both cameras have to exist by now.
        CameraUtils.InitCamera();

        var canvas = new SceneObject("Canvas").AddComponent<Canvas>();
        canvas.Transform.SetParent(root);
        canvas.WorldCamera = uiCamera;
        MeasureNames(engine, canvas.UIRect, worldCamera.Transform);
        MeasureRewards(engine, canvas.UIRect, worldCamera);
    }

    private static void MeasureNames(Engine engine, UIRect screen, Transform camera)
    {
        var container = Add<UIRect>(screen, "names");
        var follow = UIFollowTargetMgr.instance;
        for (var i = 0; i < NameCount; i++)
        {
            var name = Add<Image>(container, "name");
            Add<Text>(name.UIRect, "text").Content = $"City {i}";
            var city = new SceneObject("city");
            // A grid of 20 columns, two units apart and roughly centered on the origin: city 45
            // stands at x = 5 * 2 - 20 = -10, z = 2 * 2 - 15 = -11.
            city.Transform.Position = new Vector3(i % 20 * 2 - 20, 0, i / 20 * 2 - 15);
            follow.BindWorldObj(name.SceneObject, city, Vector3.UnitY, false);
        }

        // The first frame includes the work for the new elements, so it isn't measured.
        RunFrame();
        // The next measurement includes this work too; the difference between them is the engine's
        // share of the frame.
        Measure.ReportAtMost("300 city names: update positions", Measure.Nanoseconds(UpdatePositions, 100) / 1e6, "ms per frame", 0.1);
        Measure.ReportAtMost("300 city names: whole frame", Measure.Nanoseconds(RunFrame, 50) / 1e6, "ms", 0.5);
        Measure.ReportAtMost("300 city names: allocated", Measure.AllocatedBytes(RunFrame), "bytes per frame", 0);
        // Removes the labels, so that they don't add to the frames of the flying texts.
        container.SceneObject.DestroyNow();

        void UpdatePositions()
        {
            Move(camera);
            follow.LateUpdate();
        }

        void RunFrame()
        {
            UpdatePositions();
            engine.RunFrame();
        }
    }

    private static void MeasureRewards(Engine engine, UIRect screen, Camera camera)
    {
        // The name "gain" under "FLY" is the one that Fly is given below, so the two strings must
        // stay the same.
        var template = Add<FlyTweenAlpha>(Add<UIRect>(screen, "FLY"), "gain");
        (template.alphaStartTime, template.alphaTweenTime) = (0, Duration);
        var movement = template.AddComponent<FlyTweenPosition>();
        (movement.positionStartTime, movement.positionTweenTime) = (0, Duration);
        // Hides the template itself; only the texts that Fly returns are played.
        template.SceneObject.SetActive(false);

        var manager = FlyTextMgr.Instance;
        // Called once the "FLY" object and its template are in place. The cameras are set before
        // the first text gets a world position.
        manager.InitRoot();
        (manager.worldCamera, manager.uiCamera) = (camera, screen.GetComponent<Canvas>()!.WorldCamera);
        var rewards = new FlyText[RewardCount];
        for (var i = 0; i < RewardCount; i++)
        {
            rewards[i] = manager.Fly($"+{i}", null, "gain", 0, false);
            // Ten texts per row, three units apart: text 37 starts at x = 7 * 3 - 15 = 6, z = 3 *
            // 3 - 15 = -6.
            rewards[i].SetWorldPos(new Vector3(i % 10 * 3 - 15, 0, i / 10 * 3 - 15));
            rewards[i].Play();
        }

        RunFrame();
        Measure.ReportAtMost("100 flying texts", Measure.Nanoseconds(RunFrame, 50) / 1e6, "ms per frame", 0.3);
        Measure.ReportAtMost("100 flying texts: allocated", Measure.AllocatedBytes(RunFrame), "bytes per frame", 0);

        void RunFrame()
        {
            Move(camera.Transform);
            foreach (var reward in rewards)
                reward.UpdatePos();
            engine.RunFrame();
        }
    }

    /// <summary>
    /// Goes 0.1 to the right on even calls and back on odd ones, so the camera moves in each frame
    /// but doesn't drift away from the scene.
    /// </summary>
    private static void Move(Transform camera) => camera.Position += Vector3.UnitX * (s_frame++ % 2 == 0 ? 0.1f : -0.1f);

    private static Camera AddCamera(string name, Vector3 position, Transform? parent)
    {
        var camera = new SceneObject(name).AddComponent<Camera>();
        camera.Transform.SetParent(parent);
        camera.Transform.Position = position;
        return camera;
    }

    private static T Add<T>(UIRect parent, string name) where T : Component, new()
    {
        var rect = new SceneObject(name).AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPosition: false);
        // If T is UIRect, the object already has the component and it is returned; any other type
        // is added.
        return rect as T ?? rect.AddComponent<T>();
    }
}
