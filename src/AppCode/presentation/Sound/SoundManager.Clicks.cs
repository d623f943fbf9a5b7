namespace GameEngine.SoundNS;

// Sounds of UI controls.
public static partial class SoundManager
{
    /// <summary>Makes all buttons in an object and its descendants play a sound when they are clicked.</summary>
    /// <param name="exceptNames">Names of objects that don't get a sound.</param>
    public static void BindButtonSound(SceneObject? obj, string eventName, string[]? exceptNames)
    {
        CreateUISoundHelper<Button>(obj, exceptNames, UIHelperType.Button, eventName);
        CreateUISoundHelper<UButton>(obj, exceptNames, UIHelperType.UButton, eventName);
    }

    /// <summary>Makes all toggles in an object and its descendants play a sound when they change.</summary>
    public static void BindToggleSound(SceneObject? obj, string eventName, string[]? exceptNames) =>
        CreateUISoundHelper<Toggle>(obj, exceptNames, UIHelperType.Toggle, eventName);

    private static void CreateUISoundHelper<T>(SceneObject? go, string[]? exceptArray, UIHelperType helperType, string eventName)
        where T : Component
    {
        if (Runtime == null || !s_isOpen || go == null)
            return;

        var controls = new List<T>();
        go.GetAllInChildren(controls, includeInactive: true);
        foreach (var control in controls)
        {
            if (exceptArray?.Contains(control.Name) == true)
                continue;

            // An existing emitter keeps its own event.
            var emitter = control.GetComponent<SoundEmitter>();
            if (emitter == null)
            {
                emitter = control.AddComponent<SoundEmitter>();
                (emitter.helperType, emitter.eventName) = (helperType, eventName);
            }

            emitter.Bind();
        }
    }
}
