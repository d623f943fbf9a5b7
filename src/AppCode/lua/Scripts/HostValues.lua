-- Vectors, rotations, colors and rectangles as cdata values with single precision, as in C#. Returns their types and the functions that
-- create them, in the order of CDataKind.cs. Runs once when a Lua state opens.
local ffi = require 'ffi'

local istype, sqrt, type = ffi.istype, math.sqrt, type
local firstKind = 0x4C750001

local ctypes, factories = {}, {}

-- Compiles a function from a template, in which FIELDS and each(…) are replaced with the fields of the type.
local function compile(template, fields, ...)
  local function each(pattern, separator)
    local parts = {}
    for field in fields:gmatch '%a+' do
      parts[#parts + 1] = (pattern:gsub('%$', field))
    end
    return table.concat(parts, separator)
  end

  local code = template:gsub('FIELDS', fields):gsub('each(%b())', function(inner)
    return each(inner:match "^%('(.-)', '(.-)'%)$")
  end)
  return assert(loadstring(code))(...)
end

-- Defines a cdata type, whose first field identifies it to C#, and its global table. `defaultLast` is the last field's default for New.
local function define(name, fields, methods, constants, defaultLast)
  local kind = firstKind + #ctypes
  ffi.cdef('struct ' .. name .. ' { uint32_t kind; float ' .. fields .. '; }')
  local ctype = ffi.typeof('struct ' .. name)
  local create = compile([[
    local ctype, kind = ...
    return function(FIELDS)
      return ctype(kind, each('$ or 0', ', '))
    end]], fields, ctype, kind)

  methods.New = defaultLast and function(a, b, c, d) return create(a, b, c, d or defaultLast) end or create
  methods.__index = methods
  methods.__eq = compile([[
    local ctype, istype = ...
    return function(a, b)
      return istype(ctype, a) and istype(ctype, b) and each('a.$ == b.$', ' and ')
    end]], fields, ctype, istype)
  methods.__tostring = compile([[
    return function(value)
      return '(' .. each('("%.7g"):format(value.$)', ' .. ", " .. ') .. ')'
    end]], fields)

  ffi.metatype(ctype, methods)
  ctypes[#ctypes + 1], factories[#factories + 1] = ctype, create

  -- Create a new value for each access, since scripts can modify the result.
  _G[name] = setmetatable({}, {
    __index = function(_, key)
      local constant = constants[key]
      if constant then
        return create(unpack(constant))
      end
      return methods[key]
    end,
    __call = function(_, ...) return methods.New(...) end,
  })
  return methods.New
end

local Vector2, Vector3, Vector4, Quaternion, Color

local vector2 = {
  __add = function(a, b) return Vector2(a.x + b.x, a.y + b.y) end,
  __sub = function(a, b) return Vector2(a.x - b.x, a.y - b.y) end,
  __unm = function(a) return Vector2(-a.x, -a.y) end,
  __mul = function(a, b)
    if type(a) == 'number' then return Vector2(a * b.x, a * b.y) end
    if type(b) == 'number' then return Vector2(a.x * b, a.y * b) end
    return Vector2(a.x * b.x, a.y * b.y)
  end,
  __div = function(a, b) return Vector2(a.x / b, a.y / b) end,
  Dot = function(a, b) return a.x * b.x + a.y * b.y end,
  Length = function(a) return sqrt(a.x * a.x + a.y * a.y) end,
  Distance = function(a, b)
    local x, y = a.x - b.x, a.y - b.y
    return sqrt(x * x + y * y)
  end,
  Lerp = function(a, b, t) return Vector2(a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t) end,
}

local vector3 = {
  __add = function(a, b) return Vector3(a.x + b.x, a.y + b.y, a.z + b.z) end,
  __sub = function(a, b) return Vector3(a.x - b.x, a.y - b.y, a.z - b.z) end,
  __unm = function(a) return Vector3(-a.x, -a.y, -a.z) end,
  __mul = function(a, b)
    if type(a) == 'number' then return Vector3(a * b.x, a * b.y, a * b.z) end
    if type(b) == 'number' then return Vector3(a.x * b, a.y * b, a.z * b) end
    return Vector3(a.x * b.x, a.y * b.y, a.z * b.z)
  end,
  __div = function(a, b) return Vector3(a.x / b, a.y / b, a.z / b) end,
  Dot = function(a, b) return a.x * b.x + a.y * b.y + a.z * b.z end,
  Cross = function(a, b)
    return Vector3(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x)
  end,
  Length = function(a) return sqrt(a.x * a.x + a.y * a.y + a.z * a.z) end,
  Distance = function(a, b)
    local x, y, z = a.x - b.x, a.y - b.y, a.z - b.z
    return sqrt(x * x + y * y + z * z)
  end,
  Lerp = function(a, b, t)
    return Vector3(a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t, a.z + (b.z - a.z) * t)
  end,
}

-- Returns the vector with length 1, or a zero vector if it is too short to have a direction.
local function toDirection(a)
  local length = a:Length()
  return length > 1e-5 and a / length or a * 0
end
vector2.ToDirection = toDirection
vector3.ToDirection = toDirection

local quaternion = {
  -- Rotates a vector or combines two rotations.
  __mul = function(a, b)
    if istype(ctypes[2], b) then
      local x, y, z, w = a.x, a.y, a.z, a.w
      local tx, ty, tz = 2 * (y * b.z - z * b.y), 2 * (z * b.x - x * b.z), 2 * (x * b.y - y * b.x)
      return Vector3(
        b.x + w * tx + y * tz - z * ty,
        b.y + w * ty + z * tx - x * tz,
        b.z + w * tz + x * ty - y * tx)
    end
    return Quaternion(
      a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
      a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
      a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x,
      a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z)
  end,
}

local color = {
  __mul = function(a, b)
    if type(a) == 'number' then return Color(a * b.r, a * b.g, a * b.b, a * b.a) end
    if type(b) == 'number' then return Color(a.r * b, a.g * b, a.b * b, a.a * b) end
    return Color(a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a)
  end,
  Lerp = function(a, b, t)
    return Color(a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t)
  end,
}

Vector2 = define('Vector2', 'x, y', vector2, { Zero = { 0, 0 }, One = { 1, 1 } })
Vector3 = define('Vector3', 'x, y, z', vector3, {
  Zero = { 0, 0, 0 }, One = { 1, 1, 1 }, UnitX = { 1, 0, 0 }, UnitY = { 0, 1, 0 }, UnitZ = { 0, 0, 1 },
})
Vector4 = define('Vector4', 'x, y, z, w', {}, { Zero = { 0, 0, 0, 0 }, One = { 1, 1, 1, 1 } })
Quaternion = define('Quaternion', 'x, y, z, w', quaternion, { Identity = { 0, 0, 0, 1 } })
Color = define('Color', 'r, g, b, a', color, {
  White = { 1, 1, 1, 1 }, Black = { 0, 0, 0, 1 }, Clear = { 0, 0, 0, 0 },
}, 1)
define('Rect', 'x, y, width, height', {}, {})

return ctypes, factories
