-- The tutorial: points at what to click and waits until the player has done it. The steps are defined in the guide's data.
local Beginning = require 'Game/Beginning'
local City = require 'Game/City'
local Letters = require 'Game/Letters'
local Quests = require 'Game/Quests'
local Try = require 'Game/Try'
local CityVisit = require 'GridScene/CityVisit'
local MapEnemies = require 'GridScene/MapEnemies'
local Texts = require 'Texts/Texts'
local ArmyView = require 'UI/ArmyView'
local CityView = require 'UI/CityView'
local LetterView = require 'UI/LetterView'
local Links = require 'UI/Links'
local MainView = require 'UI/MainView'
local MarketView = require 'UI/MarketView'
local MinimapView = require 'UI/MinimapView'
local PlaceView = require 'UI/PlaceView'
local SeasonWheel = require 'UI/SeasonWheel'
local View = require 'UI/View'

local GuideView = View.New { template = 'UI/Module/Story/Guide.assetbundle' }

local CameraUtils = GameEngine.Utils.CameraUtils
local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local GUIDE = 1
local POINT, OPEN, OPENED, BUILT, NOTED, BACK = 1, 2, 10, 11, 12, 13  -- ids of commands and conditions in the data
local FRAME_MARGIN = 12                         -- between a target and the frame around it
local ARROW_DISTANCE, NOTE_DISTANCE = 28, 50    -- from a target to the center of the arrow, and to the note
local TOP_SPACE, SIDE_SPACE = 60, 170           -- kept free for the resource bar, and for the season wheel beside notes on the map
local NOTE_ABOVE = 60                           -- robbers below this height have the note above them
local ROBBERS_SIZE = Vector2(210, 140)          -- on a screen that is 720 units high

-- What the data can point at: a view, a path in it, and the part of MainView that opens it.
local targets = {
  city = { MainView, 'Buttons/city' },
  farm = { CityView, 'List/Content/farm/Upgrade', 'Buttons/city' },
  letters = { MainView, 'Buttons/letters' },
  card = { MainView, 'Quest' },
  robbers = { MainView },                       -- on the map
}

-- Whether the player has opened a view that the data waits for.
local opened = {
  city = function() return CityView.isOpen end,
  letters = function() return LetterView.isOpen or Letters.CountRead() > 0 end,

  -- Only counts for the quest that needs the army panel, unless the robbers are already beaten.
  army = function() return ArmyView.isOpen and Quests.Current().link == 'robbers' or Quests.DeedCount 'robbers' > 0 end,
}

local conditions = {
  [OPENED] = function(data) return opened[data.param_string_array[0]]() end,
  [BUILT] = function(data)
    local building = data.param_string_array[0]
    return City.Level(building) >= data.param_int_array[0] or City.SecondsLeft(building) ~= nil
  end,
  [NOTED] = function(data) return Quests.DeedCount(data.param_string_array[0]) > 0 end,

  -- Whether the player is back on the map without an open window or a pending order, so a story can start. The story closes the army
  -- panel.
  [BACK] = function()
    return not (GridSceneMgr.IsHidden() or CityVisit.IsActive() or UIManager.IsCovered(ArmyView) or ArmyView:IsOrderPending())
  end,
}

local steps
local target                                    -- of the current step; nil if the step only waits

local function isOver(step)
  local list = step.end_conditon_data:GetParamList()
  for i = 0, list.Length - 1 do
    if not conditions[list[i].param_type](list[i]) then
      return false
    end
  end
  return true
end

-- Runs the commands at the end of a step, which lead to the next step. Skips them if the player has already completed the next step.
local function finish(step)
  local next = Beginning.StepsDone()
  if next < steps.Length and isOver(steps[next]) then
    return
  end
  local list = step.end_commond_data:GetParamList()
  for i = 0, list.Length - 1 do
    if list[i].param_type == OPEN then
      Try(Links.Open, list[i].param_string_array[0])
    end
  end
end

local function overlap(a, b)
  return a.x < b.x + b.width and b.x < a.x + a.width and a.y < b.y + b.height and b.y < a.y + a.height
end

-- Whether a button's center is visible in the list that contains it.
local function isInView(button, list)
  local bounds, view = button:GetBoundsIn(list), list.Rect
  local center = bounds.y + bounds.height / 2
  return center > view.y and center < view.y + view.height
end

function GuideView:OnLoad()
  self.uiCamera = UIManager.FindCamera()
end

-- Continues where the player has stopped. Calls done() after the last step.
function GuideView:Start(done)
  local guides = GameEngine.GuideNS.GuideDataMgr.instance
  guides:LoadFullData(function()
    steps = guides:GetData(GUIDE):GetStepDataArray()
    self.done = done
    if Beginning.StepsDone() < steps.Length then
      UIManager.Open(self)
    end
  end, false, nil)
end

function GuideView:Refresh()
  local list = steps[Beginning.StepsDone()].begin_commond_data:GetParamList()
  target = nil
  for i = 0, list.Length - 1 do
    if list[i].param_type == POINT then
      target = targets[list[i].param_string_array[0]]
      self:SetText('Note/Text', Texts(list[i].param_string_array[1]))
    end
  end

  -- This step asks the player to open the army panel, so close it first.
  if target == targets.card then
    ArmyView:Dismiss()
  end
end

function GuideView:Step()
  local step = steps[Beginning.StepsDone()]
  if isOver(step) then
    Beginning.StepDone()
    finish(step)
    if Beginning.StepsDone() == steps.Length then
      UIManager.Close(self)
      self.done()
      return
    end
    self:Refresh()
  end

  local view, path, opener = unpack(target or {}, 1, 3)
  if view and not view.isOpen then
    view, path = MainView, opener
  end

  -- The army panel never covers MainView, so only check for windows in front of the panel. A visited place covers the map, but not the
  -- buttons.
  local isSeen = view and view.isOpen and not UIManager.IsCovered(view == MainView and ArmyView or view) and (path or not PlaceView.isOpen)
  local element = isSeen and (path and view:Find(path) or self:FindRobbers())
  if element and view == CityView and not isInView(element, view:Find 'List') then
    element = nil
  end
  for _, part in ipairs { 'Ring', 'Arrow', 'Note' } do
    self:Show(part, element and true or false)
  end
  if element then
    self:PointAt(element)
  end
end

-- Returns what to point at when the player should attack the robbers: first the quest card that leads to them. Once the robbers can be
-- tapped, an element of this view that is placed over them, or false if panels cover them.
function GuideView:FindRobbers()
  local card = Quests.Current().link == 'robbers' and MainView:Find 'Quest'
  if card and not ArmyView.isOpen then
    return card
  end
  local pixel = CameraUtils.GetCurCamera():WorldToScreenPoint(HexCoordinates.RCToWorld(MapEnemies.CellOf 'robbers'))
  local position = self.rect:InverseTransformPoint(self.uiCamera:ScreenToWorldPoint(Vector3(pixel.x, pixel.y, 1)))
  local robbers, panel = self:Find 'Robbers', ArmyView.rect:GetBoundsIn(self.rect)
  local side, top = self.rect.Rect.width / 2, self.rect.Rect.height / 2
  if pixel.z < 0 or math.abs(position.x) > side or math.abs(position.y) > top then
    return card
  end
  robbers.AnchoredPosition = Vector2(position.x, position.y)
  robbers.SizeDelta = ROBBERS_SIZE * (self.rect.Rect.height / 720)
  local frame = robbers:GetBoundsIn(self.rect)
  if frame.x < -side or frame.x + frame.width > side or frame.y + frame.height > top - TOP_SPACE or frame.y < panel.y + panel.height then
    return false
  end
  for _, part in ipairs { MainView:Find 'Lord', MainView:Find 'Menu', SeasonWheel.rect, MinimapView.rect } do
    if overlap(frame, part:GetBoundsIn(self.rect)) then
      return false
    end
  end
  return robbers
end

-- Frames an element. The arrow and the note are below it, since related information is mostly above, or above it if there is no space.
function GuideView:PointAt(element)
  local bounds, note, screen = element:GetBoundsIn(self.rect), self:Find('Note').Rect, self.rect.Rect
  local x, y = bounds.x + bounds.width / 2, bounds.y + bounds.height / 2
  self:Find('Ring').AnchoredPosition = Vector2(x, y)
  self:Find('Ring').SizeDelta = Vector2(bounds.width + FRAME_MARGIN, bounds.height + FRAME_MARGIN)

  local isOnMap = element == self:Find 'Robbers'
  local isAbove = isOnMap and y < NOTE_ABOVE or bounds.y - NOTE_DISTANCE - note.height < -screen.height / 2
  local side = isAbove and 1 or -1
  local edge = y + side * bounds.height / 2
  self:Find('Arrow').AnchoredPosition = Vector2(x, edge + side * ARROW_DISTANCE)
  self:Find('Arrow').LocalScale = Vector3(1, side, 1)

  -- Don't cover panels: those at the sides, and on a tall screen the quest card and other panels above the buttons.
  local limit = (screen.width - note.width) / 2 - (isOnMap and SIDE_SPACE or FRAME_MARGIN)
  local center, start = math.max(-limit, math.min(x, limit)), edge + side * NOTE_DISTANCE
  local panels = { MainView:Find 'Quest' }
  for _, view in ipairs { ArmyView, PlaceView, MarketView } do
    panels[#panels + 1] = view.isOpen and view.rect or nil
  end
  for _, part in ipairs(panels) do
    local panel = part:GetBoundsIn(self.rect)
    local top, distance = panel.y + panel.height, math.abs(center - panel.x - panel.width / 2)
    if isAbove and bounds.y < top and distance < (note.width + panel.width) / 2 then
      start = math.max(start, top + FRAME_MARGIN)
    end
  end
  self:Show('Arrow', start < edge + 2 * NOTE_DISTANCE)
  self:Find('Note').AnchoredPosition = Vector2(center, start + side * note.height / 2)

  -- A click on the note would send the chosen army to what is behind it.
  self:Get('Note', Platform.Image).RaycastTarget = ArmyView.isOpen and not UIManager.IsCovered(ArmyView)
end

return GuideView
