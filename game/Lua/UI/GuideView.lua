-- Leads a new player through his first steps: it points at what to click and waits for it. The guide's data say where.
local Beginning = require 'Game/Beginning'
local City = require 'Game/City'
local Letters = require 'Game/Letters'
local Quests = require 'Game/Quests'
local CityVisit = require 'GridScene/CityVisit'
local MapFoes = require 'GridScene/MapFoes'
local Texts = require 'Texts/Texts'
local ArmyView = require 'UI/ArmyView'
local CityView = require 'UI/CityView'
local LetterView = require 'UI/LetterView'
local Links = require 'UI/Links'
local MainView = require 'UI/MainView'
local PlaceView = require 'UI/PlaceView'
local View = require 'UI/View'

local GuideView = View.New { template = 'UI/Module/Story/Guide.assetbundle' }

local CameraUtils = GameEngine.Utils.CameraUtils
local HexCoordinates = GameEngine.SceneNS.HexCoordinates

local GUIDE = 1
local POINT, OPEN, OPENED, BUILT, NOTED, BACK = 1, 2, 10, 11, 12, 13  -- the data's numbers of what it does and waits for
local EDGE = 12                                 -- between a target and its frame
local ARROW, NOTE = 28, 50                      -- from a target to the arrow's middle and to the note
local TOP, SIDE = 60, 170                       -- what the stores and the wheel of seasons take of the screen
local MIDDLE = 60                               -- above it the note stands below the robbers

-- What the data may point at: a part of a screen, and the part of the first screen that leads there.
local targets = {
  city = { MainView, 'Buttons/city' },
  farm = { CityView, 'List/Content/farm/Upgrade', 'Buttons/city' },
  letters = { MainView, 'Buttons/letters' },
  card = { MainView, 'Quest' },
  robbers = { MainView },                       -- they stand on the map
}

-- The screens that it may wait for.
local screens = { city = CityView, letters = LetterView, army = ArmyView }

local conditions = {
  [OPENED] = function(data)
    local screen = data.param_string_array[0]
    return screens[screen].isOpen or screen == 'letters' and Letters.CountRead() > 0
  end,
  [BUILT] = function(data)
    local building = data.param_string_array[0]
    return City.Level(building) >= data.param_int_array[0] or City.Left(building) ~= nil
  end,
  [NOTED] = function(data) return Quests.Deeds(data.param_string_array[0]) > 0 end,

  -- Windows keep a story waiting, and so does an order that the player is about to give; otherwise the armies' panel makes room.
  [BACK] = function()
    return not (GridSceneMgr.IsAway() or CityVisit.IsGoingOn() or UIManager.IsCovered(ArmyView) or ArmyView:IsAsking())
  end,
}

local steps
local target                                    -- of the present step; nil when it only waits

local function isOver(step)
  local list = step.end_conditon_data:GetParamList()
  for i = 0, list.Length - 1 do
    if not conditions[list[i].param_type](list[i]) then
      return false
    end
  end
  return true
end

-- Does what comes at the end of a step: it leads to the next one, which the player may have done already.
local function finish(step)
  local next = Beginning.StepsDone()
  if next < steps.Length and isOver(steps[next]) then
    return
  end
  local list = step.end_commond_data:GetParamList()
  for i = 0, list.Length - 1 do
    if list[i].param_type == OPEN then
      Links.Open(list[i].param_string_array[0])
    end
  end
end

function GuideView:OnLoad()
  self.eye = UIManager.FindCamera()
end

-- Goes on where the player has stopped; done comes when he has taken the last step.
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

function GuideView:Write()
  local list = steps[Beginning.StepsDone()].begin_commond_data:GetParamList()
  target = nil
  for i = 0, list.Length - 1 do
    if list[i].param_type == POINT then
      target = targets[list[i].param_string_array[0]]
      self:Say('Note/Text', Texts(list[i].param_string_array[1]))
    end
  end

  -- That is to open the armies' panel, which may be open already.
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
    self:Write()
  end

  local view, path, way = unpack(target or {}, 1, 3)
  if view and not view.isOpen then
    view, path = MainView, way
  end

  -- Before the first screen, the armies' panel leaves room.
  local isSeen = view and view.isOpen and not UIManager.IsCovered(view == MainView and ArmyView or view) and not PlaceView.isOpen
  local element = isSeen and (path and view:Find(path) or self:FindRobbers())
  for _, part in ipairs { 'Ring', 'Arrow', 'Note' } do
    self:Show(part, element and true or false)
  end
  if element then
    self:PointAt(element)
  end
end

-- The adviser's card while it leads to the robbers, and once they can be tapped a part of this screen that lies over them. False
-- where panels cover that.
function GuideView:FindRobbers()
  local card = Quests.Current().link == 'robbers' and MainView:Find 'Quest'
  if card and not ArmyView.isOpen then
    return card
  end
  local pixel = CameraUtils.GetCurCamera():WorldToScreenPoint(HexCoordinates.RCToWorld(MapFoes.At 'robbers'))
  local place = self.rect:InverseTransformPoint(self.eye:ScreenToWorldPoint(Vector3(pixel.x, pixel.y, 1)))
  local robbers, panel = self:Find 'Robbers', ArmyView.rect:GetBoundsIn(self.rect)
  local side, top = self.rect.Rect.width / 2, self.rect.Rect.height / 2
  if pixel.z < 0 or math.abs(place.x) > side or math.abs(place.y) > top then
    return card
  end
  robbers.AnchoredPosition = Vector2(place.x, place.y)
  local width, height = (robbers.Rect.width + EDGE) / 2, (robbers.Rect.height + EDGE) / 2
  return math.abs(place.x) + width < side - SIDE and place.y + height < top - TOP
    and place.y - height > panel.y + panel.height and robbers
end

-- Frames an element. The arrow and the note stand below it, or above where there is no room: what tells of it mostly stands above.
function GuideView:PointAt(element)
  local bounds, note, screen = element:GetBoundsIn(self.rect), self:Find('Note').Rect, self.rect.Rect
  local x, y = bounds.x + bounds.width / 2, bounds.y + bounds.height / 2
  self:Find('Ring').AnchoredPosition = Vector2(x, y)
  self:Find('Ring').SizeDelta = Vector2(bounds.width + EDGE, bounds.height + EDGE)

  local isOnMap = element == self:Find 'Robbers'
  local isAbove = isOnMap and y < MIDDLE or bounds.y - NOTE - note.height < -screen.height / 2
  local side = isAbove and 1 or -1
  local edge = y + side * bounds.height / 2
  self:Find('Arrow').AnchoredPosition = Vector2(x, edge + side * ARROW)
  self:Find('Arrow').LocalScale = Vector3(1, side, 1)

  -- Panels stay free: those at the sides, and on a tall screen the adviser's card and the armies above the buttons.
  local room = (screen.width - note.width) / 2 - (isOnMap and SIDE or EDGE)
  local middle, start = math.max(-room, math.min(x, room)), edge + side * NOTE
  for _, part in ipairs { MainView:Find 'Quest', ArmyView.isOpen and ArmyView.rect or nil } do
    local panel = part:GetBoundsIn(self.rect)
    local top, way = panel.y + panel.height, math.abs(middle - panel.x - panel.width / 2)
    if isAbove and bounds.y < top and way < (note.width + panel.width) / 2 then
      start = math.max(start, top + EDGE)
    end
  end
  self:Show('Arrow', start < edge + 2 * NOTE)
  self:Find('Note').AnchoredPosition = Vector2(middle, start + side * note.height / 2)
end

return GuideView
