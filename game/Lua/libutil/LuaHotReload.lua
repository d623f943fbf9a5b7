-- Loads a changed script again while the game runs. Tables that others hold keep their identity and get the new functions.
local LuaHotReload = {}

local function replace(old, new)
  for key, value in pairs(new) do
    if type(value) == 'function' or old[key] == nil then
      old[key] = value
    end
  end
end

-- The module's name comes with dots; its file lies in the folder that the setting names.
function LuaHotReload.hotReload(module)
  local name = module:gsub('%.', '/')
  local path = Platform.Engine.Current.Settings:GetText('lua_console_sources', '') .. name .. '.lua'
  local text = Plugins.Utils.FileUtils.ReadTxtFromFile(path) or error('there is no ' .. path)
  local new = assert(loadstring(text, name))(name)
  local old = package.loaded[name]
  if type(old) == 'table' and type(new) == 'table' then
    replace(old, new)
  else
    package.loaded[name] = new
  end
  return 'reloaded ' .. name
end

return LuaHotReload
