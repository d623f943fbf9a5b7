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
local STEPS = 12                                -- how often the brush touches the card on a fast stroke from edge to edge
local SAMPLE_INTERVAL = 37                      -- in texels; since rows have 64, the samples are spread over the card

local isScratched = false                       -- whether the card is partly scratched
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
  if Pedlar.HasCard() and not isScratched then
    self:Get('Card/Cover', UIEraserTexture):Reset(1, 1, 1)
  end
end

function PedlarView:Step()
  local card = self:Find('Card/Cover').SceneObject
  local engine = Platform.Engine.Current
  local isScratching = engine.Input:IsButtonHeld(0) and UGUITools.ContainMousePoint(card, self.uiCamera)

  -- Ignore the second press of the double click that opened the window.
  if isScratching and Pedlar.HasCard() and (isScratched or not engine.UI.Events.IsSecondClick) then
    self:Scratch(card)
  else
    lastX, lastY = nil, nil
  end
end

-- Whether half of the cover is gone, judged by a sample of its texels.
local function isHalfGone(texels)
  local covered, count = 0, 0
  for i = 0, texels.Length - 1, SAMPLE_INTERVAL do
    covered, count = covered + texels[i].r, count + 1
  end
  return covered <= count / 2
end

-- Scratches from the last position to the pointer. Pays once half of the cover is gone.
function PedlarView:Scratch(card)
  local size, cover = card.Transform.Rect, self:Get('Card/Cover', UIEraserTexture)
  local position = UGUITools.MoveToMousePoint(self:Find('Card/Finger').SceneObject, card, self.uiCamera)
  local x, y = position.x / size.width + 0.5, position.y / size.height + 0.5
  local fromX, fromY = lastX or x, lastY or y
  local steps = math.ceil(math.max(math.abs(x - fromX), math.abs(y - fromY)) * STEPS) + 1
  for i = 1, steps do
    cover:Erase(fromX + (x - fromX) * i / steps, fromY + (y - fromY) * i / steps, size.width, size.height, BRUSH_SIZE, BRUSH_SIZE)
  end
  lastX, lastY, isScratched = x, y, true
  if isHalfGone(cover:GetTexturePixels()) then
    isScratched = false
    UIManager.Hint(Texts('army.gain', { amount = Pedlar.Pay(), goods = Texts 'resource.coin' }))
    Sounds.Coins()
    self:Refresh()
  end
end

return PedlarView
