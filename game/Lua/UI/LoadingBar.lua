-- Moves the bar of the loading screen at a constant speed, based on the duration of the last start.
local LoadingBar = {}

local SETTING, DEFAULT = 'vorhal_loading', 5000  -- milliseconds
local MAX_PROGRESS = 0.98                       -- where the bar waits if the start takes longer
local LOADING_TASK = 5                          -- the engine's id of this loading task

local view = GameLoadingView.Instance
local engine = Platform.Engine.Current
local startTime

function LoadingBar.Begin()
  startTime = engine.Clock.RealSeconds
  local expected = engine.Settings:GetInt(SETTING, DEFAULT) / 1000
  Thread.Start(function()
    while startTime do
      view:SetTaskProg(LOADING_TASK, math.min((engine.Clock.RealSeconds - startTime) / expected, MAX_PROGRESS))
      Thread.WaitFrames()
    end
  end)
end

-- Hides the loading screen and stores the duration.
function LoadingBar.End()
  engine.Settings:Set(SETTING, math.floor((engine.Clock.RealSeconds - startTime) * 1000))
  startTime = nil
  view:SmoothFinish(0.1, nil)
end

return LoadingBar
