-- Makes the C# types available to scripts. Runs once when a Lua state opens and returns the functions that C# calls.
--
-- A host function can't raise a Lua error, because that would jump over C# stack frames. Instead it returns `failed` and a message, and the
-- function that `wrap` creates raises the error.
local failed, ctypes, factories, resolveMember, createCallback, describeObject, areEqual, suggestMembers, ffiEntry = ...

-- Scripts may overwrite these globals by mistake, for example with `type = 'knight'`. Their errors must still be reported then.
local debug, error, table, type = debug, error, table, type

local METHOD, PROPERTY, STATIC_PROPERTY = 1, 2, 3

-- Results of host functions: a number of values, or the components of a single value. See LuaResultKind.cs.
local ANY, NOTHING, VALUE, BOOLEAN = -1, 0, 1, 100

-- The number of fields and the first kind of the types in CDataKind.cs.
local FIELD_COUNTS = { 2, 3, 4, 4, 4, 4 }
local FIRST_KIND = 0x4C750001

-- Type information by type ID, and type IDs by the type's table.
local records, ids = {}, {}

-- Returns a numbered list of variables, such as 'a1, a2, more'.
local function listNames(prefix, count, last)
  local names = {}
  for i = 1, count do
    names[i] = prefix .. i
  end
  names[#names + 1] = last
  return table.concat(names, ', ')
end

local function fail(name, message, isWrongArgument, first)
  if isWrongArgument then
    if ids[first] then
      message = message .. "; functions of types are called with '.'"
    end
    message = ('invalid arguments to method: %s (%s)'):format(name, message)
  end
  error(message, 3)
end

-- Wraps a host function in a Lua function that raises its errors. Each wrapper is compiled from its own source so that the JIT compiler
-- can treat the host function as a constant.
local function wrap(name, f, count, result)
  local code = [[
    local f, failed, fail, name, new, kind = ...
    return function(PARAMETERS)
      local RECEIVED = f(ARGUMENTS)
      if r1 == failed then fail(name, r2, r3) end
      return RESULTS
    end]]
  if result == ANY then
    code = [[
    local f, failed, fail, name = ...
    local function check(...)
      local result, message, isWrongArgument = ...
      if result == failed then fail(name, message, isWrongArgument) end
      return ...
    end
    return function(PARAMETERS) return check(f(ARGUMENTS)) end]]
  end

  local isVariadic = count == ANY
  local parameters = isVariadic and '...' or listNames('a', count, 'more')
  if not isVariadic then
    code = code:gsub('%(PARAMETERS%)', "%0 if more ~= nil then fail(name, 'too many values', true, PARAMETERS) end")
  end

  -- An index in ctypes for vectors and the like; 0 for booleans, and negative for plain values.
  local typeIndex = result - BOOLEAN
  local length = typeIndex > 0 and FIELD_COUNTS[typeIndex] or typeIndex == 0 and 1 or result
  local results = typeIndex > 0 and 'new(kind, ' .. listNames('r', length) .. ')' or listNames('r', length)
  code = code:gsub('PARAMETERS', parameters):gsub('ARGUMENTS', isVariadic and '...' or listNames('a', count))
    :gsub('RECEIVED', listNames('r', math.max(length, 3))):gsub('RESULTS', results)
  return assert(loadstring(code, '=' .. name))(f, failed, fail, name, ctypes[typeIndex], FIRST_KIND + typeIndex - 1)
end

local ffi = require 'ffi'
local callFfi = ffiEntry and ffi.cast('int (*)(void *, void *, void *)', ffiEntry)
local buffer = ffi.new 'double[1]'

-- Creates a getter that JIT-compiled code calls through the FFI. If it fails, the normal getter is used.
local function wrapFfiGetter(name, read, get, result)
  local typeIndex = result - BOOLEAN
  local code = typeIndex > 0 and [[
    local call, read, get, buffer, new, kind = ...
    return function(self)
      local value = new(kind)
      if call(self, read, value) ~= 0 then return get(self) end
      return value
    end]] or [[
    local call, read, get, buffer = ...
    return function(self)
      if call(self, read, buffer) ~= 0 then return get(self) end
      return buffer[0]
    end]]
  if typeIndex == 0 then
    code = code:gsub('buffer%[0%]', '%0 ~= 0')
  end
  return assert(loadstring(code, '=' .. name))(
    callFfi, ffi.cast('void *', read), get, buffer, ctypes[typeIndex], FIRST_KIND + typeIndex - 1)
end

createCallback = wrap('callback', createCallback, ANY, VALUE)
describeObject = wrap('tostring', describeObject, 1, VALUE)
areEqual = wrap('equals', areEqual, 2, VALUE)
suggestMembers = wrap('hint', suggestMembers, 3, VALUE)

-- Returns the member of a type or its base types, or false if it doesn't exist. Members are resolved on first use.
local function findMember(record, key)
  if key == nil then
    return false
  end
  local member = record.members[key]
  if member ~= nil then
    return member
  end

  local kind, f, setter, count, result, ffiGetter = resolveMember(record.id, key)
  local name = record.name .. '.' .. tostring(key)
  if kind == METHOD then
    member = { method = wrap(name, f, count, result) }
  elseif kind == PROPERTY or kind == STATIC_PROPERTY then
    local selfCount = kind == PROPERTY and 1 or 0
    member = {
      isStatic = kind == STATIC_PROPERTY,
      get = f and wrap(name, f, selfCount, result),
      set = setter and wrap(name, setter, selfCount + 1, NOTHING),
    }
    if ffiGetter and callFfi then
      member.get = wrapFfiGetter(name, ffiGetter, member.get, result)
    end
  else
    member = record.base and findMember(records[record.base], key) or false
  end

  record.members[key] = member
  return member
end

-- Returns the getter or setter of a property. Collections implement theirs as methods named get_… and set_….
local function findAccessor(record, key, accessor)
  local member = findMember(record, key)
  if member then
    return not member.isStatic and member[accessor]
  end
  member = findMember(record, accessor .. '_' .. tostring(key))
  return member and member.method
end

-- The error message for a missing member, with suggestions of similar names.
local function describeMissing(record, key, isWritten)
  key = tostring(key)
  return ("%s has no member '%s' to %s%s"):format(
    record.name, key, isWritten and 'write' or 'read', suggestMembers(record.id, key, isWritten))
end

-- Reads a member that isn't cached in the metatable yet.
local function readUncached(record, self, key)
  local item = type(key) == 'number' and findMember(record, 'get_Item')
  if item then
    return item.method(self, key)
  end

  local member = findMember(record, key)
  if member and member.method then
    record.methods[key] = member.method
    return member.method
  end

  local get = findAccessor(record, key, 'get')
  if get then
    record.getters[key] = get
    return get(self)
  end

  -- Scripts can add their own functions to the table of the type or its base types.
  local current = record
  repeat
    local value = rawget(current.class, key)
    if value ~= nil then
      return value
    end
    current = records[current.base]
  until not current
  error(describeMissing(record, key, false), 2)
end

local function writeUncached(record, self, key, value)
  local item = type(key) == 'number' and findMember(record, 'set_Item')
  if item then
    return item.method(self, key, value)
  end

  local set = findAccessor(record, key, 'set')
  if not set then
    error(describeMissing(record, key, true), 2)
  end
  record.setters[key] = set
  return set(self, value)
end

-- Creates the metatable for objects of a type.
local function createMetatable(record)
  local methods, getters, setters = {}, {}, {}
  record.methods, record.getters, record.setters = methods, getters, setters
  local invoke = findMember(record, 'Invoke')

  return {
    __index = function(self, key)
      local method = methods[key]
      if method then
        return method
      end
      local get = getters[key]
      if get then
        return get(self)
      end
      return readUncached(record, self, key)
    end,
    __newindex = function(self, key, value)
      local set = setters[key]
      if set then
        return set(self, value)
      end
      return writeUncached(record, self, key, value)
    end,
    __len = function(self)
      local count = findAccessor(record, 'Count', 'get')
      return count and count(self) or 0
    end,
    __call = invoke and invoke.method,
    __tostring = describeObject,
    __eq = areEqual,
    __metatable = false,
  }
end

-- The metatable of the types' own tables. Methods are cached in the table on first use, static properties are read each time.
local typeMetatable = {
  __index = function(class, key)
    local record = records[ids[class]]
    local member = findMember(record, key)
    if not member then
      return nil
    elseif member.method then
      rawset(class, key, member.method)
      return member.method
    end
    if member.isStatic and member.get then
      return member.get()
    end
  end,
  __newindex = function(class, key, value)
    local record = records[ids[class]]
    local member = findMember(record, key)
    if not member or not member.isStatic then
      -- Scripts can add their own functions and values, but a value for a property of the objects would have no effect.
      if member and member.set and type(value) ~= 'function' then
        error(("%s.%s can only be set on an object, not on the type"):format(record.name, key), 2)
      end
      rawset(class, key, value)
    elseif member.set then
      member.set(value)
    else
      -- Storing the value here would hide the real property from all scripts.
      error(describeMissing(record, key, true), 2)
    end
  end,
}

-- Returns the table at a dotted path below the global table, and creates missing tables.
local function getOrCreateTable(path)
  local current = _G
  for name in path:gmatch '[^.]+' do
    local next = rawget(current, name)
    if next == nil then
      next = {}
      rawset(current, name, next)
    end
    current = next
  end
  return current
end

-- `weakTable` maps the slots of LuaObjects.cs to userdata, for as long as scripts hold the userdata.
local host = { typeIds = ids, weakTable = setmetatable({}, { __mode = 'v' }) }

local function join(path, name)
  return path == '' and name or path .. '.' .. name
end

local function addRecord(class, path, name, id, base)
  records[id] = { id = id, name = join(path, name), class = class, base = base, members = {} }
  ids[class] = id
end

function host.addClass(path, name, id, base)
  local class = getOrCreateTable(join(path, name))
  addRecord(class, path, name, id, base)
  setmetatable(class, typeMetatable)
end

function host.addEnumeration(path, name, values)
  local class = getOrCreateTable(join(path, name))
  for key, value in values:gmatch '([^;=]+)=([^;]+)' do
    class[key] = tonumber(value)
  end
end

function host.addCallback(path, name, id)
  addRecord({}, path, name, id)
  rawset(getOrCreateTable(path), name, function(...) return createCallback(id, ...) end)
end

-- Adds a type whose table becomes global when a script loads it with "require". The type itself is registered immediately, since scripts
-- may receive its objects earlier.
function host.addOnRequire(path, name, id, base)
  local class = setmetatable({}, typeMetatable)
  addRecord(class, path, name, id, base)
  package.preload[join(path, name)] = function()
    rawset(getOrCreateTable(path), name, class)
    return class
  end
end

function host.createMetatable(id)
  return createMetatable(records[id])
end

function host.createValue(result, a, b, c, d)
  return factories[result - BOOLEAN](a, b, c, d)
end

-- An error in HostValues.lua, such as for Vector3() + 1, is the fault of the script that called it, so name the script's line.
local function blameCaller(message, thread)
  local text = message:match '^HostValues:%d+: (.*)'
  if not text then
    return message
  end

  -- Skip this function and the one that called it, unless they run outside of the failed coroutine.
  local level, caller = thread and 0 or 3
  repeat
    if thread then
      caller = debug.getinfo(thread, level, 'Sl')
    else
      caller = debug.getinfo(level, 'Sl')
    end
    level = level + 1
  until not caller or caller.source ~= '=HostValues'
  local operand = text:match '%((an? %a+ value)%)$'
  return ('%s:%d: %s'):format(caller and caller.short_src or '?', caller and caller.currentline or 0,
    operand and 'attempt to combine a vector, rotation or color with ' .. operand or text)
end

-- Adds a traceback to an error message: that of a failed coroutine, or else of the running code.
function host.addTraceback(message, thread)
  if type(message) ~= 'string' then
    message = tostring(message)
  end
  if thread then
    return debug.traceback(thread, blameCaller(message, thread))
  end
  if message:find('\nstack traceback:', 1, true) then
    return message
  end
  message = blameCaller(message)
  return debug.traceback(message)
end

host.get = function(value, key) return value[key] end
host.set = function(value, key, item) value[key] = item end
host.length = function(value) return #value end
host.wrap = wrap

return host
