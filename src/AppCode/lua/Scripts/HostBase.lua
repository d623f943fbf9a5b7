-- Adds what all scripts use besides the C# types: print, frame events, coroutines that can wait, and IsNil. Returns
-- the functions that C# calls every frame.
local log, report, addTraceback, isDestroyed, enterCoroutine, leaveCoroutine = ...

-- Writes to the game's console.
function print(...)
  local texts = { ... }
  for i = 1, select('#', ...) do
    texts[i] = tostring(texts[i])
  end
  log(table.concat(texts, '\t'))
end

-- Whether a value is nil or a destroyed object.
function IsNil(value)
  return value == nil or isDestroyed(value)
end

-- By default, LuaJIT generates the same random numbers in every run of the game.
math.randomseed(Platform.Engine.Current.Random.Value)

-- The rotation functions are implemented in C#.
for _, name in ipairs { 'Euler', 'AngleAxis', 'AroundY', 'LookRotation', 'FromTo', 'Angle', 'ToEuler' } do
  Quaternion[name] = Platform.QuaternionExtensions[name]
end

-- Components forward these methods to their object.
for _, name in ipairs { 'GetComponent', 'AddComponent' } do
  Platform.Component[name] = function(component, type)
    return component.SceneObject[name](component.SceneObject, type)
  end
end

-- An event of the frame loop.
local FrameEvent = {}
FrameEvent.__index = FrameEvent

-- Calls the function at every event, starting with the next one. The optional owner is passed as the first argument.
function FrameEvent:Add(func, owner)
  if type(func) ~= 'function' then
    error('a frame event needs a function, not ' .. type(func), 2)
  end

  self.listeners[#self.listeners + 1] = { func = func, owner = owner }
end

function FrameEvent:Remove(func, owner)
  -- Copy the list, since the event may be iterating over it.
  local listeners = {}
  for _, listener in ipairs(self.listeners) do
    if listener.func == func and listener.owner == owner then
      listener.isRemoved = true
    else
      listeners[#listeners + 1] = listener
    end
  end
  self.listeners = listeners
end

-- Calls all listeners. If one fails, its error is logged and the others still run.
local function run(event, delta, unscaledDelta)
  -- Keep this list, since Remove replaces it. Listeners that are added during the loop wait for the next event.
  local listeners = event.listeners
  for i = 1, #listeners do
    local listener = listeners[i]
    if not listener.isRemoved then
      local isOk, message
      if listener.owner ~= nil then
        isOk, message = xpcall(listener.func, addTraceback, listener.owner, delta, unscaledDelta)
      else
        isOk, message = xpcall(listener.func, addTraceback, delta, unscaledDelta)
      end
      if not isOk then
        report(message)
      end
    end
  end
end

-- Listeners receive the duration of the frame or fixed step in seconds, first in game time and then in real time.
Frame = {
  Update = setmetatable({ listeners = {} }, FrameEvent),
  LateUpdate = setmetatable({ listeners = {} }, FrameEvent),
  FixedUpdate = setmetatable({ listeners = {} }, FrameEvent),
}

-- Functions that run as coroutines and can wait.
Thread = {}

local clock = Platform.Engine.Current.Clock
local waiting = {}

-- Stopped coroutines. A coroutine that stops itself continues until its next wait.
local stopped = setmetatable({}, { __mode = 'k' })

local function resume(thread, ...)
  if not enterCoroutine() then
    error('threads start each other without a wait', 3)
  end
  local isOk, message = coroutine.resume(thread, ...)
  leaveCoroutine()
  if not isOk then
    -- An error can be any value, and converting it to a string may fail.
    local hasText, text = pcall(function() return '' .. tostring(message) end)
    report(addTraceback(hasText and text or 'an error that has no text', thread))
  end
end

local function wait(seconds, frames)
  if not coroutine.isyieldable() then
    error('only a thread can wait: start the function with Thread.Start', 3)
  end
  -- Use the clock, since the time that resumeCoroutines last received may be that of the previous frame.
  waiting[#waiting + 1] = { thread = coroutine.running(), time = clock.Time + seconds, frame = clock.FrameCount + frames }
  coroutine.yield()
end

-- Starts the function as a coroutine, which runs immediately until its first wait.
function Thread.Start(func, ...)
  if type(func) ~= 'function' then
    error('a thread needs a function, not ' .. type(func), 2)
  end

  local thread = coroutine.create(func)
  resume(thread, ...)
  return thread
end

-- Waits for a number of seconds in game time, at least until the next frame.
function Thread.Wait(seconds)
  wait(seconds or 0, 1)
end

function Thread.WaitFrames(count)
  wait(0, count or 1)
end

-- Ends a coroutine. It can't be resumed.
function Thread.Stop(thread)
  if thread then
    stopped[thread] = true
  end
end

-- Resumes the coroutines whose wait is over.
local function resumeCoroutines(time)
  local frame = clock.FrameCount

  -- Coroutines that start waiting during the loop are appended after these.
  local count, keptCount = #waiting, 0
  for i = 1, count do
    local entry = waiting[i]
    if stopped[entry.thread] then
      -- Drop the entry.
    elseif time >= entry.time and frame >= entry.frame then
      resume(entry.thread)
    else
      keptCount = keptCount + 1
      waiting[keptCount] = entry
    end
  end

  local total = #waiting
  for i = count + 1, total do
    keptCount = keptCount + 1
    waiting[keptCount] = waiting[i]
  end
  for i = keptCount + 1, total do
    waiting[i] = nil
  end
end

return {
  update = function(delta, unscaledDelta) run(Frame.Update, delta, unscaledDelta) end,
  lateUpdate = function(delta, unscaledDelta) run(Frame.LateUpdate, delta, unscaledDelta) end,
  fixedUpdate = function(delta, unscaledDelta) run(Frame.FixedUpdate, delta, unscaledDelta) end,
  resumeCoroutines = resumeCoroutines,
}
