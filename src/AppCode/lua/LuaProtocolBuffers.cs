internal static class LuaProtocolBuffers { public static void Open(LuaState s) {} }
