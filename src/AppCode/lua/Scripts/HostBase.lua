-- What every script can use besides the host's types: the frame's beats, threads that wait, and the test for none.
-- Returns what the host calls in each frame.
local log, report, describe, isDestroyed, enterThread, leaveThread = ...

-- Writes to the game's console.
function print(...)
  local texts = { ... }
  for i = 1, select('#', ...) do
    texts[i] = tostring(texts[i])
  end
  log(table.concat(texts, '\t'))
end

-- Whether a value is nil or an object that the game has destroyed.
function IsNil(value)
  return value == nil or isDestroyed(value)
end

-- Turns are worked out by the host.
for _, name in ipairs { 'Euler', 'AngleAxis', 'AroundY', 'LookRotation', 'FromTo', 'Angle', 'ToEuler' } do
  Quaternion[name] = Platform.QuaternionExtensions[name]
end

-- A component finds and makes others on its object.
for _, name in ipairs { 'GetComponent', 'AddComponent' } do
  Platform.Component[name] = function(component, type)
    return component.SceneObject[name](component.SceneObject, type)
  end
end

-- A list of functions to call at one moment of each frame.
local Beat = {}
Beat.__index = Beat

-- Calls the function from the next beat on, with the owner first when one is given.
function Beat:Add(func, owner)
  if type(func) ~= 'function' then
    error('a beat calls functions, not a ' .. type(func), 2)
  end

  self.listeners[#self.listeners + 1] = { func = func, owner = owner }
end

function Beat:Remove(func, owner)
  -- The old list stays as it is: the beat may be running.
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

-- One listener's error is reported and the others still run.
local function run(beat, time, unscaledTime)
  -- Those that are added meanwhile wait for the next beat.
  local listeners = beat.listeners
  for i = 1, #listeners do
    local listener = listeners[i]
    if not listener.isRemoved then
      local isDone, message
      if listener.owner ~= nil then
        isDone, message = xpcall(listener.func, describe, listener.owner, time, unscaledTime)
      else
        isDone, message = xpcall(listener.func, describe, time, unscaledTime)
      end
      if not isDone then
        report(message)
      end
    end
  end
end

-- Update and LateUpdate hand over the frame's game time and real time in seconds, FixedUpdate its fixed step.
Frame = {
  Update = setmetatable({ listeners = {} }, Beat),
  LateUpdate = setmetatable({ listeners = {} }, Beat),
  FixedUpdate = setmetatable({ listeners = {} }, Beat),
}

-- Functions that run beside the others and can wait.
Thread = {}

local clock = Platform.Engine.Current.Clock
local waiting = {}

-- Threads that were stopped. One that stops itself ends at its next wait.
local stopped = setmetatable({}, { __mode = 'k' })

local function resume(thread, ...)
  if not enterThread() then
    error('threads start each other without a wait', 3)
  end
  local isDone, message = coroutine.resume(thread, ...)
  leaveThread()
  if not isDone then
    -- An error may be any value, and its own way to become a text may fail.
    local hasText, text = pcall(function() return '' .. tostring(message) end)
    report(debug.traceback(thread, hasText and text or 'an error that has no text'))
  end
end

local function wait(seconds, frames)
  if not coroutine.isyieldable() then
    error('only a thread can wait: start the function with Thread.Start', 3)
  end
  -- By the game's clock: a beat or a click comes before the threads' turn in the same frame.
  waiting[#waiting + 1] = { thread = coroutine.running(), time = clock.Time + seconds, frame = clock.FrameCount + frames }
  coroutine.yield()
end

-- Runs the function up to its first wait.
function Thread.Start(func, ...)
  local thread = coroutine.create(func)
  resume(thread, ...)
  return thread
end

-- Waits for seconds of game time, at least until the next frame.
function Thread.Wait(seconds)
  wait(seconds or 0, 1)
end

function Thread.WaitFrames(count)
  wait(0, count or 1)
end

-- Ends a thread for good.
function Thread.Stop(thread)
  if thread then
    stopped[thread] = true
  end
end

local function stepThreads(time)
  local frame = clock.FrameCount

  -- Threads that begin to wait meanwhile are added behind.
  local count, kept = #waiting, 0
  for i = 1, count do
    local entry = waiting[i]
    if stopped[entry.thread] then
      -- Dropped.
    elseif time >= entry.time and frame >= entry.frame then
      resume(entry.thread)
    else
      kept = kept + 1
      waiting[kept] = entry
    end
  end

  local total = #waiting
  for i = count + 1, total do
    kept = kept + 1
    waiting[kept] = waiting[i]
  end
  for i = kept + 1, total do
    waiting[i] = nil
  end
end

return {
  update = function(delta, unscaledDelta) run(Frame.Update, delta, unscaledDelta) end,
  lateUpdate = function(delta, unscaledDelta) run(Frame.LateUpdate, delta, unscaledDelta) end,
  fixedUpdate = function(delta) run(Frame.FixedUpdate, delta) end,
  stepThreads = stepThreads,
}
