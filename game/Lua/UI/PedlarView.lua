-- The pedlar's scratch card, one per year. Scratching off its cover wins coins.
local Pedlar = require 'Game/Pedlar'
local Seasons = require 'Game/Seasons'
local Texts = require 'Texts/Texts'
local Sounds = require 'UI/Sounds'
local Window = require 'UI/Window'

local PedlarView = Window.New {
  template = 'UI/Module/Market/Pedlar.assetbundle', title = 'market.pedlar', width = 440, height = 350,
}

local BRUSH_SIZE = 14                           -- in texels of the cover
-- The card has GRID_SIZE × GRID_SIZE spots. It wins when the pointer has crossed WINNING_COUNT of them. Since the brush is wider than a
-- spot, about half of the cover is gone by then.
local GRID_SIZE, WINNING_COUNT = 6, 12

local spots, scratched = {}, 0
local lastX, lastY                              -- where the card was scratched in the last frame, or nil

function PedlarView:OnLoad()
  Window.OnLoad(self)
  self.uiCamera = UIManager.FindCamera()

  -- A new year may begin while the window is open, and with it a new card.
  Seasons.changed:Add(function()
    if self.isOpen then
      self:Refresh()
      self:Cover()
    end
  end)
end

function PedlarView:Refresh()
  Window.Refresh(self)
  self:SetText('Card/Text', Texts('market.prize', { coins = Pedlar.Prize() }))
  self:SetText('Text', Texts(Pedlar.HasCard() and 'market.card' or 'market.nocard'))
  self:Show('Card/Cover', Pedlar.HasCard())
end

function PedlarView:OnOpen()
  Window.OnOpen(self)
  self:Cover()
end

-- Covers a new card. A partly scratched card stays as it is.
function PedlarView:Cover()
  if Pedlar.HasCard() and (scratched == 0 or scratched == WINNING_COUNT) then
    self:Get('Card/Cover', UIEraserTexture):Reset(1, 1, 1)
    spots, scratched = {}, 0
  end
end

function PedlarView:Step()
  local card = self:Find('Card/Cover').SceneObject
  local engine = Platform.Engine.Current
  local isScratching = engine.Input:IsButtonHeld(0) and UGUITools.ContainMousePoint(card, self.uiCamera)

  -- Ignore the second press of the double click that opened the window.
  if isScratching and Pedlar.HasCard() and not (scratched == 0 and engine.UI.Events.IsSecondClick) then
    self:Scratch(card)
  else
    lastX = nil
  end
end

-- Scratches up to the pointer. In a slow frame, it may have moved across several spots.
function PedlarView:Scratch(card)
  local size = card.Transform.Rect
  local position = UGUITools.MoveToMousePoint(self:Find('Card/Finger').SceneObject, card, self.uiCamera)
  local x, y = position.x / size.width + 0.5, position.y / size.height + 0.5
  local fromX, fromY = lastX or x, lastY or y
  local steps = math.ceil(math.max(math.abs(x - fromX), math.abs(y - fromY)) * GRID_SIZE * 2) + 1
  for i = 1, steps do
    if Pedlar.HasCard() then
      self:ScratchAt(fromX + (x - fromX) * i / steps, fromY + (y - fromY) * i / steps, size)
    end
  end
  lastX, lastY = x, y
end

function PedlarView:ScratchAt(x, y, size)
  self:Get('Card/Cover', UIEraserTexture):Erase(x, y, size.width, size.height, BRUSH_SIZE, BRUSH_SIZE)
  local spot = math.floor(x * GRID_SIZE) + math.floor(y * GRID_SIZE) * GRID_SIZE
  if spots[spot] then
    return
  end
  spots[spot], scratched = true, scratched + 1
  if scratched == WINNING_COUNT then
    UIManager.Hint(Texts('army.gain', { amount = Pedlar.Pay(), goods = Texts 'resource.coin' }))
    Sounds.Coins()
    self:Refresh()
  end
end

return PedlarView
