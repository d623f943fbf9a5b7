namespace GameEngine.PostProcessing;

/// <summary>Does nothing, because there is no post-processing; kept for the scripts.</summary>
[LuaVisible]
public static class PostProcessingUtils
{
    public static void AttachByGameObject(SceneObject camera, string profile)
    {
    }

    public static void AttachByCamera(Camera camera, string profile)
    {
    }

    public static void StopByGameObject(SceneObject camera)
    {
    }

    public static void StopByCamera(Camera camera)
    {
    }

    public static void DestroyByGameObject(SceneObject camera)
    {
    }

    public static void DestroyByCamera(Camera camera)
    {
    }

    public static void DestroyAll()
    {
    }

    public static void PrintDebugInfo(SceneObject camera)
    {
    }

    public static void Release()
    {
    }
}
