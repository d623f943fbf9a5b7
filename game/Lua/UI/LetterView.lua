-- The letters, newest first. A click opens one.
local Letters = require 'Game/Letters'
local Texts = require 'Texts/Texts'
local Window = require 'UI/Window'

local LetterView = Window.New {
  template = 'UI/Module/Letters/Letters.assetbundle', title = 'letter.title', width = 760, height = 900,
}

local REFRESH_INTERVAL = 10                     -- seconds, to update the age of the letters

local rows = {}

local function describeAge(letter)
  local minutes = math.floor(Letters.Age(letter) / 60)
  if minutes == 0 then
    return Texts 'letter.now'
  elseif minutes < 60 then
    return Texts('letter.minutes', { count = minutes })
  elseif minutes < 48 * 60 then
    return Texts('letter.hours', { count = math.floor(minutes / 60) })
  end
  return Texts('letter.days', { count = math.floor(minutes / 60 / 24) })
end

function LetterView:OnLoad()
  Window.OnLoad(self)
  self:OnClick('ReadAll', Letters.ReadAll)
  Letters.changed:Add(function()
    if self.isOpen then
      self:Refresh()
    end
  end)
  Letters.arrived:Add(function()
    if self.isOpen then
      self:KeepPosition()
    end
  end)
end

-- Called after a new letter was added at the top. If the player has scrolled down, the same letters stay in view. Otherwise the list only
-- moves as far as necessary to keep the opened letter visible.
function LetterView:KeepPosition()
  Platform.Engine.Current.UI:UpdateCanvases()
  local content = self:Find 'List/Content'
  local push = rows[1].rect.OffsetMax - rows[2].rect.OffsetMax
  if content.AnchoredPosition.y > 1 then        -- the list may stop slightly beside its end
    content.AnchoredPosition = content.AnchoredPosition + push
    return
  end
  for _, row in ipairs(rows) do
    if row.letter == self.opened then
      self:ScrollTo(row.rect)
      content.AnchoredPosition = Vector2(0, math.min(content.AnchoredPosition.y, push.y))
    end
  end
end

-- Starts at the newest letter.
function LetterView:OnOpen()
  Window.OnOpen(self)
  self:Get('List', Platform.ScrollView).VerticalNormalizedPosition = 1
end

function LetterView:Toggle(row)
  self.opened = self.opened ~= row.letter and row.letter or nil
  Letters.Read(row.letter)
  self:Refresh()
  if self.opened then
    self:ScrollTo(row.rect)
  end
end

function LetterView:Step(seconds)
  self.untilRefresh = self.untilRefresh - seconds
  if self.untilRefresh <= 0 then
    self:Refresh()
  end
end

function LetterView:Refresh()
  Window.Refresh(self)
  self.untilRefresh = REFRESH_INTERVAL
  self:SetText('ReadAll/Text', Texts 'letter.readall')
  self:ShowEnabled('ReadAll', Letters.CountUnread() > 0)
  for i, letter in ipairs(Letters.All()) do
    local row = rows[i] or self:Copy('List/Content/Item', 'Letter')
    if not rows[i] then
      rows[i] = row
      row:OnFirstClick('.', function() self:Toggle(row) end)
    end
    row.letter = letter
    row:SetSprite('Head/Icon', 'Global_Battle', letter.icon)
    local title = Texts('letter.' .. letter.id)
    row:SetText('Head/Title', letter.comesAgain and Texts('letter.again', { title = title }) or title)
    row:SetText('Head/Time', describeAge(letter))
    row:Show('Head/New', not letter.isRead)
    local text = Texts(('letter.%s.%s'):format(letter.id, letter.comesAgain and 'again' or 'text'), letter.values)
    row:SetRichText('Body/Text', letter.wasFull and Texts('letter.full', { text = text }) or text)
    row:Show('Body', letter == self.opened)
  end
end

return LetterView
