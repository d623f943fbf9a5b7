-- Reloads a changed script while the game runs. Existing tables keep their identity and receive the new content, and collected state
-- survives. Functions stored elsewhere, such as listeners, stay the old ones, but use the new values of the file's local variables.
local LuaFileLocals = require 'libutil/LuaFileLocals'
local LuaHeap = require 'libutil/LuaHeap'
local LuaMerge = require 'libutil/LuaMerge'

local LuaHotReload = {}

-- The name under which a file was required. Only the file name has to match: folders may differ, and dots may replace slashes.
local function requiredName(path)
  local file = path:match '[^/]+$'
  for name in pairs(package.loaded) do
    if name:match '[^/.]+$' == file then
      return name
    end
  end
  return path
end

local function copy(list)
  local items = {}
  for key, value in next, list do
    items[key] = value
  end
  return items
end

local function restore(list, items)
  for key in next, list do
    rawset(list, key, items[key])
  end
  for key, value in next, items do
    rawset(list, key, value)
  end
end

-- Runs the file. Returns its result, and a map from new to old tables for the globals that it replaced; the globals keep the old tables.
-- If the file fails, all globals and loaded modules stay as they were.
local function run(chunk, name, known)
  local globals, modules, replaced = copy(_G), copy(package.loaded), {}
  local isOk, result = xpcall(chunk, debug.traceback, name)
  if not isOk then
    restore(_G, globals)
    restore(package.loaded, modules)
    error(result, 0)
  end

  for key, old in next, globals do
    local new = rawget(_G, key)
    if type(old) == 'table' and type(new) == 'table' and not known[new] then
      replaced[new] = old
      rawset(_G, key, old)
    end
  end
  return result, replaced
end

-- All functions defined in a file, except those in known.
local function functionsOf(source, all, known)
  local functions = {}
  for _, value in ipairs(all) do
    if type(value) == 'function' and not known[value] and debug.getinfo(value, 'S').source == source then
      functions[#functions + 1] = value
    end
  end
  return functions
end

-- Replaces references to new tables by the old tables that took over their content.
local function useMerged(all, merged)
  for _, value in ipairs(all) do
    if type(value) == 'function' then
      for index, _, item in LuaHeap.Locals(value) do
        if merged[item] then
          debug.setupvalue(value, index, merged[item])
        end
      end
    elseif type(value) == 'table' then
      local metatable = debug.getmetatable(value)
      if merged[metatable] then
        debug.setmetatable(value, merged[metatable])
      end
      for key, item in next, value do
        if merged[item] then
          rawset(value, key, merged[item])
        end
      end
    end
  end
end

-- module is the dotted name of a file in the folder that the setting lua_console_sources names.
function LuaHotReload.hotReload(module)
  local path = module:gsub('%.', '/')
  local folder = Platform.Engine.Current.Settings:GetString('lua_console_sources', ''):gsub('/?$', '/', 1)
  local file = folder .. path .. '.lua'
  local text = Plugins.Utils.FileUtils.ReadTxtFromFile(file) or error('there is no ' .. file)
  local name = requiredName(path)
  local source = '@' .. name:gsub('%.', '/')
  local chunk, err = loadstring(text, source)
  if not chunk then
    error(err, 0)
  end

  local old = package.loaded[name]
  local before, known = LuaHeap.All(old)
  local new, replaced = run(chunk, name, known)
  if type(old) == 'table' and type(new) == 'table' and not known[new] then
    replaced[new] = old
  else
    package.loaded[name] = new or old or true
  end

  local merge = LuaMerge.New(known)
  for made, present in pairs(replaced) do
    merge:Take(present, made)
  end
  local after = LuaHeap.All(package.loaded[name])

  -- Compiled code contains the addresses of upvalues, and the values of those that never change.
  jit.flush()
  LuaFileLocals.Share(functionsOf(source, before, {}), functionsOf(source, after, known), chunk, merge)
  useMerged(after, merge.merged)

  -- Refresh open screens so that they show the change.
  if UIManager then
    UIManager.RefreshAll()
  end
  return 'reloaded ' .. path
end

return LuaHotReload
