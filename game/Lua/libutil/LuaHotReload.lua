-- Reloads a changed script while the game runs. Existing tables keep their identity and receive the new content, and collected state
-- survives. Functions stored elsewhere, such as listeners, stay the old ones.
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

-- Runs the file. Returns its result, and a map from new to old tables for the globals that it replaced; the globals keep the old tables.
local function run(chunk, name)
  local globals, replaced = {}, {}
  for key, value in next, _G do
    globals[key] = value
  end
  local isDone, result = pcall(chunk, name)
  for key, old in next, globals do
    local new = rawget(_G, key)
    if new ~= old and type(old) == 'table' and type(new) == 'table' then
      replaced[new] = old
      rawset(_G, key, old)
    end
  end
  if not isDone then
    error(result, 0)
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

-- Joins the upvalues of the new functions with the old ones so that they share state: others may have kept old functions. Where the new
-- file initializes them itself, its values apply to both.
local function carryOver(oldFunctions, newFunctions, merge)
  local past = {}
  for _, func in ipairs(oldFunctions) do
    for index, name in LuaHeap.Locals(func) do
      local id = debug.upvalueid(func, index)
      past[name] = past[name] or { id = id }
      if past[name].id == id then
        table.insert(past[name], { func, index })
      end
    end
  end

  -- The first upvalue with a name is the file's own local; later ones belong to inner functions.
  local own = {}
  for _, func in ipairs(newFunctions) do
    for index, name, value in LuaHeap.Locals(func) do
      local id = debug.upvalueid(func, index)
      own[name] = own[name] or id
      if past[name] and own[name] == id then
        if merge:IsUnfilled(value) then
          debug.upvaluejoin(func, index, unpack(past[name][1]))
        else
          local _, present = debug.getupvalue(unpack(past[name][1]))
          merge:TakeData(present, value)
          for _, user in ipairs(past[name]) do
            debug.upvaluejoin(user[1], user[2], func, index)
          end
          past[name] = nil
        end
      end
    end
  end
end

-- Replaces references to new tables by the old tables that took over their content.
local function useKept(newFunctions, all, merge)
  for _, func in ipairs(newFunctions) do
    for index, _, value in LuaHeap.Locals(func) do
      debug.setupvalue(func, index, merge:Kept(value))
    end
  end
  for _, value in ipairs(all) do
    if type(value) == 'table' and not merge.known[value] then
      for key, item in next, value do
        rawset(value, key, merge:Kept(item))
      end
    end
  end
end

-- module is the dotted name of a file in the folder that the setting lua_console_sources names.
function LuaHotReload.hotReload(module)
  local path = module:gsub('%.', '/')
  local folder = Platform.Engine.Current.Settings:GetText('lua_console_sources', ''):gsub('/?$', '/', 1)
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
  local new, replaced = run(chunk, name)
  if type(old) == 'table' and type(new) == 'table' then
    replaced[new] = old
  else
    package.loaded[name] = new or old or true
  end

  local merge = LuaMerge.New(known)
  for made, present in pairs(replaced) do
    if not known[made] then
      merge:Take(present, made)
    end
  end
  local after = LuaHeap.All(package.loaded[name])
  local newFunctions = functionsOf(source, after, known)
  carryOver(functionsOf(source, before, {}), newFunctions, merge)
  useKept(newFunctions, after, merge)

  -- Refresh open screens so that they show the change.
  if UIManager then
    UIManager.RefreshAll()
  end
  return 'reloaded ' .. path
end

return LuaHotReload
