-- Leads a new player through his first steps: it points at what to click and waits for it. The guide's data say where.
local Beginning = require 'Game/Beginning'
local City = require 'Game/City'
local Texts = require 'Texts/Texts'
local CityView = require 'UI/CityView'
local LetterView = require 'UI/LetterView'
local MainView = require 'UI/MainView'
local View = require 'UI/View'

local GuideView = View.New { template = 'UI/Module/Story/Guide.assetbundle' }

local GUIDE = 1
local POINT, OPENED, BUILT = 1, 10, 11          -- the data's numbers of what it does and waits for
local EDGE = 12                                 -- between a target and its frame
local ARROW, NOTE = 28, 50                      -- from a target to the arrow's middle and to the note
local CARD = 80                                 -- more, since the adviser's card lies above the buttons of a tall screen

-- What the data may point at, and the screens that it may wait for.
local targets = {
  city = { MainView, 'Buttons/city' }, letters = { MainView, 'Buttons/letters' }, farm = { CityView, 'List/Content/farm/Upgrade' },
}
local screens = { city = CityView, letters = LetterView }

local conditions = {
  [OPENED] = function(data) return screens[data.param_string_array[0]].isOpen end,
  [BUILT] = function(data)
    local building = data.param_string_array[0]
    return City.Level(building) >= data.param_int_array[0] or City.Left(building) ~= nil
  end,
}

local steps
local target                                    -- of the present step

local function isOver(step)
  local list = step.end_conditon_data:GetParamList()
  for i = 0, list.Length - 1 do
    if not conditions[list[i].param_type](list[i]) then
      return false
    end
  end
  return true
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
  end, false, LanguageDefine.instance.languageStr)
end

function GuideView:Write()
  local list = steps[Beginning.StepsDone()].begin_commond_data:GetParamList()
  for i = 0, list.Length - 1 do
    if list[i].param_type == POINT then
      target = targets[list[i].param_string_array[0]]
      self:Say('Note/Text', Texts(list[i].param_string_array[1]))
    end
  end
end

function GuideView:Step()
  if isOver(steps[Beginning.StepsDone()]) then
    Beginning.StepDone()
    if Beginning.StepsDone() == steps.Length then
      UIManager.Close(self)
      self.done()
      return
    end
    self:Write()
  end

  local view, path = unpack(target)
  local isSeen = view.isOpen and not UIManager.IsCovered(view)
  for _, part in ipairs { 'Ring', 'Arrow', 'Note' } do
    self:Show(part, isSeen)
  end
  if isSeen then
    self:PointAt(view:Find(path))
  end
end

-- Frames an element. The arrow and the note stand below it, or above where there is no room: what tells of it mostly stands above.
function GuideView:PointAt(element)
  local bounds, note, screen = element:GetBoundsIn(self.rect), self:Find 'Note', self.rect.Rect
  local x, y = bounds.x + bounds.width / 2, bounds.y + bounds.height / 2
  self:Find('Ring').AnchoredPosition = Vector2(x, y)
  self:Find('Ring').SizeDelta = Vector2(bounds.width + EDGE, bounds.height + EDGE)

  local side = bounds.y - NOTE - note.Rect.height > -screen.height / 2 and -1 or 1
  local edge = y + side * bounds.height / 2
  self:Find('Arrow').AnchoredPosition = Vector2(x, edge + side * ARROW)
  self:Find('Arrow').LocalScale = Vector3(1, side, 1)
  local way = side == 1 and screen.height > screen.width and NOTE + CARD or NOTE
  local room = (screen.width - note.Rect.width) / 2 - EDGE
  note.AnchoredPosition = Vector2(math.max(-room, math.min(x, room)), edge + side * (way + note.Rect.height / 2))
end

return GuideView
