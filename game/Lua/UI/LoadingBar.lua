-- Fills the loading screen's bar evenly while the game begins, which takes about as long as it did the last time.
local LoadingBar = {}

local SETTING, FIRST = 'vorhal_loading', 5000   -- milliseconds
local NEARLY = 0.98                             -- where it waits when the start takes longer
local GAME_BEGINS = 5                           -- the client's number of what it waits for

local view = GameLoadingView.Instance
local engine = Platform.Engine.Current
local begun

function LoadingBar.Begin()
  begun = engine.Clock.RealSeconds
  local expected = engine.Settings:GetInt(SETTING, FIRST) / 1000
  Thread.Start(function()
    while begun do
      view:SetTaskProg(GAME_BEGINS, math.min((engine.Clock.RealSeconds - begun) / expected, NEARLY))
      Thread.WaitFrames()
    end
  end)
end

-- Hides the loading screen.
function LoadingBar.End()
  engine.Settings:Set(SETTING, math.floor((engine.Clock.RealSeconds - begun) * 1000))
  begun = nil
  view:SmoothFinish(0.1, nil)
end

return LoadingBar
