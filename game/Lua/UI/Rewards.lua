-- Shows rewards in the middle of the screen, from where they fly to the resource bar.
local ResourceBar = require 'UI/ResourceBar'

local CameraUtils = GameEngine.Utils.CameraUtils
local ScreenResizeHelper = Plugins.Utils.ScreenResizeHelper

local Rewards = {}

local DEPTH = 50                                -- world units from the camera
local ROW_HEIGHT = 84                           -- in screen units
local TEXT_COLOR, EDGE_COLOR = Color(1, 0.93, 0.7), Color(0.16, 0.1, 0.05)

local manager = FlyTextMgr.Instance
local flying = {}

local function begin()
  manager.worldCamera = CameraUtils.GetCurCamera()
  manager.uiCamera = UIManager.FindCamera()
  manager:InitRoot()
end

local function add(id, amount, row)
  local text = manager:Fly('+' .. amount, id, 'reward', 1, false)
  local tweens = text:GetFlyTweenPositionScript()
  if not tweens then
    return
  end
  text:SetFontSize(24)
  text:SetColor(TEXT_COLOR, EDGE_COLOR)
  text:SetWorldPos(manager.worldCamera:ScreenToWorldPoint(
    Vector3(ScreenResizeHelper.width / 2, ScreenResizeHelper.height / 2, DEPTH)))
  text:SetUIPos(Vector3(0, 40 + row * ROW_HEIGHT, 0))
  text:UpdatePos()

  -- The rewards then fly to the icon in the resource bar.
  local transform = tweens[0].Transform
  local target = transform.Parent:InverseTransformPoint(ResourceBar:PositionOf(id))
  tweens[0].positionOffset = target - transform.LocalPosition
  text:Play()
  flying[#flying + 1] = text
end

function Rewards.Fly(gain)
  begin()
  local row = 0
  for id, amount in pairs(gain) do
    add(id, amount, row)
    row = row + 1
  end
end

function Rewards.Step()
  for i = #flying, 1, -1 do
    local text = flying[i]
    text:UpdatePos()
    if text:IsPlayEnd() then
      text:Dispose()
      table.remove(flying, i)
    end
  end
end

return Rewards
