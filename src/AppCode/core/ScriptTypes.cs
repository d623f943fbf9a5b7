// The platform's types that the core services hand to scripts or take from them.
[assembly: LuaPlatformClass(typeof(Gesture))]
[assembly: LuaPlatformClass(typeof(TouchGestures))]
[assembly: LuaPlatformClass(typeof(HttpRequest))]
[assembly: LuaPlatformClass(typeof(HttpForm))]
