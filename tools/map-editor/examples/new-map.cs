// Makes a small map.
using var editor = new MapEditor(map: 7, size: 200);
Console.WriteLine(editor.Map.scene_size);
editor.Save();
