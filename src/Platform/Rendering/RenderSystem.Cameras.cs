using System.Runtime.CompilerServices;

namespace Platform;

public sealed partial class RenderSystem
{
    /// <summary>Renders a camera into its target immediately.</summary>
    internal void Render(Camera camera)
    {
        var target = camera.TargetTexture == null ? BackBuffer : camera.TargetTexture;
        var queue = _idleQueues.TryPop(out var idle) ? idle : new DrawQueue(Environment);
        CollectDraws(camera, queue);

        if (target == BackBuffer && queue.HasCanvases)
            _isWindowMultisampled = false;
        Device.SetTarget(target, target != BackBuffer || _isWindowMultisampled);
        Device.Clear(camera.ClearsColor ? camera.BackgroundColor : null);
        Render(queue, CreateViewUniforms(camera, target), target);
        _idleQueues.Push(queue);

        DrawPostEffects(camera, target);
    }

    private void Render(DrawQueue queue, in ViewUniforms view, RenderTexture target)
    {
        Device.SetViewUniforms(view);
        for (var i = 0; i < queue.Count; i++)
        {
            ref readonly var item = ref queue[i];
            if (item.Canvas == null)
            {
                Render(item);
                continue;
            }

            item.Canvas.Draw(target, target != BackBuffer);
            Device.SetViewUniforms(view);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void CollectDraws(Camera camera, DrawQueue queue)
    {
        queue.Begin(camera);
        var frustum = new Frustum(camera.ViewProjection);
        var next = 0;
        while (next < Renderers.Count)
        {
            try
            {
                while (next < Renderers.Count)
                    CollectDraws(Renderers[next++], camera, frustum, queue);
            }
            catch (Exception exception)
            {
                // A renderer that throws is left out of the frame.
                GameConsole.LogException(exception);
            }
        }

        UI?.CollectCanvases(camera, queue);
        CollectInstancedDraws(camera, frustum, queue);
        CollectSky(camera, queue);
        queue.Finish();
    }

    private void CollectDraws(Renderer renderer, Camera camera, in Frustum frustum, DrawQueue queue)
    {
        if (!renderer.IsDrawnBy(camera) || !frustum.Intersects(renderer.WorldBounds))
            return;

        renderer.LastVisibleFrame = _clock.FrameCount;
        renderer.NotifyBeforeDrawing(camera);
        renderer.CollectDraws(camera, queue);
    }

    private void CollectInstancedDraws(Camera camera, in Frustum frustum, DrawQueue queue)
    {
        for (var i = 0; i < _instancedDraws.Count; i++)
        {
            var draw = _instancedDraws[i];
            if (draw.Mesh == null || !camera.IsLayerVisible(draw.Layer) || !draw.IsVisible(frustum))
                continue;

            var (first, count) = draw.Mesh.GetSubmesh(0);
            ref var item = ref queue.Add(draw.Mesh, first, count, draw.Material, draw.Matrices[0].Translation);
            item.InstancedDraw = draw;
            item.PropertyOverrides = draw.PropertyOverrides;
        }
    }

    /// <summary>Adds the sky. It is drawn after opaque objects, which hide most of it, and before transparent ones.</summary>
    private void CollectSky(Camera camera, DrawQueue queue)
    {
        if (!camera.ClearsColor || !camera.ShowsSkybox)
            return;

        var skybox = camera.GetComponent<Skybox>();
        var material = skybox != null && skybox.Enabled && skybox.Material != null ? skybox.Material : Environment.Skybox;
        if (material != null)
            queue.Add(_skyMesh, 0, _skyMesh.Triangles.Length, material, Vector3.Zero);
    }

    private void DrawPostEffects(Camera camera, RenderTexture target)
    {
        var components = camera.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not IPostEffect effect || !components[i].IsRunning)
                continue;

            var source = effect.ReadsSource ? TexturePool.Rent(target.Width, target.Height, 1) : null;
            if (source != null)
                Copy(target, source);
            try
            {
                effect.Draw(source, target);
            }
            catch (Exception exception)
            {
                GameConsole.LogException(exception);
            }

            if (source != null)
                TexturePool.Return(source);
        }
    }

    private void Render(in DrawItem item)
    {
        foreach (var pass in item.Material.EffectiveShader.Passes)
        {
            Device.Draw(new DrawCall
            {
                Mesh = item.Mesh,
                FirstIndex = item.FirstIndex,
                IndexCount = item.IndexCount,
                Pass = pass,
                PropertyOverrides = item.PropertyOverrides,
                MaterialProperties = item.Material.Properties,
                WorldMatrix = item.WorldMatrix,
                InstanceMatrices = item.InstancedDraw == null ? default : item.InstancedDraw.Matrices,
                BoneMatrices = item.BoneMatrices.Span,
                Lightmap = item.Lightmap,
                LightmapScaleOffset = item.LightmapScaleOffset,
            });
        }
    }

    private ViewUniforms CreateViewUniforms(Camera camera, RenderTexture target)
    {
        var view = new ViewUniforms
        {
            View = camera.ViewMatrix,
            ViewProjection = camera.ViewProjection,
            CameraPosition = new Vector4(camera.Transform.Position, camera.FarClip),
        };
        FillSceneUniforms(ref view, target);

        // Orthographic cameras draw the UI and its models. These aren't part of the scene, so they have no fog.
        if (camera.IsOrthographic)
            view.FogParameters = Vector4.Zero;
        return view;
    }

    private void FillSceneUniforms(ref ViewUniforms view, RenderTexture target)
    {
        Matrix4x4.Invert(view.ViewProjection, out view.InverseViewProjection);
        view.AmbientLight = Environment.AmbientColor.ToLinear() * Environment.AmbientIntensity;
        view.FogColor = Environment.FogColor.ToVector4();
        var fogMode = Environment.HasFog ? Environment.FogMode : FogMode.Off;
        view.FogParameters = new Vector4(Environment.FogStart, Environment.FogEnd, Environment.FogDensity, (float)fogMode);
        view.Time = _clock.ShaderTimes;
        view.ScreenSize = new Vector4(target.Width, target.Height, 1f / target.Width, 1f / target.Height);
        if (Suns.Count > 0)
        {
            view.SunDirection = new Vector4(-Suns[^1].Transform.Forward, 0);
            view.SunLight = Suns[^1].Color.ToLinear() * Suns[^1].Intensity;
        }
    }
}
