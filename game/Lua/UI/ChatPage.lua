-- The chat, with the newest line last, and a text field for the player.
local Quests = require 'Game/Quests'
local Talk = require 'Game/Talk'
local Words = require 'Game/Words'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'
local codes = require 'Tables/TextCodeTable'
local speakers = require('Tables/TalkTable').speakers

local ChatPage = View.New { template = 'Chat' }

-- Emoticons, and how they are typed.
local FACES = { { 'smile', ':)' }, { 'laugh', ':D' }, { 'angry', ':(' } }

-- Colors for the player's text, and the scale of the selected one.
local COLORS = { 'gold', 'sky', 'leaf' }
local SELECTED_SCALE = 1.25
local PLAIN_COLOR = Color(0.96, 0.92, 0.82)

local END_TOLERANCE = 0.01                      -- fraction of the list's length: closer to its end, the player is reading the newest lines

local rows, swatches = {}, {}

local function colorOf(name)
  local red, green, blue = codes.colors[name]:match '#(..)(..)(..)'
  return Color(tonumber(red, 16) / 255, tonumber(green, 16) / 255, tonumber(blue, 16) / 255)
end

function ChatPage:OnLoad()
  self.field = self:Get('Field', Platform.InputField)
  for _, pair in ipairs(FACES) do
    local face, typed = unpack(pair)
    local item = self:Copy('Faces/Item', face)
    item:SetSprite('.', 'Global_Face', ('#%s0001'):format(face))
    item:OnClick('.', function()
      self.field.Text = self.field.Text .. typed
      self.field:Activate()
    end)
  end
  for _, name in ipairs(COLORS) do
    local swatch = self:Copy('Colors/Item', name)
    swatch.color = colorOf(name)
    swatch:Get('.', Platform.Image).Color = swatch.color
    swatch:OnFirstClick('.', function() self:Choose(self.color ~= name and name or nil) end)
    swatches[name] = swatch
  end
  self:OnClick('Send', function() self:Send() end)
  -- Escape closes the window, and would also undo what the player has typed.
  local input, draft = Platform.Engine.Current.Input, ''
  self.field.OnValueChanged:AddListener(function(text)
    if input:WasKeyPressed(Platform.Key.Escape) then
      self.field.Text = draft
    else
      draft = text
    end
  end)
  self.field.OnEndEdit:AddListener(function()
    if input:WasKeyPressed(Platform.Key.Return) then
      self:Send()
    end
  end)
  Talk.said:Add(function() self.isStale = true end)
end

-- Sets the color of the text field, or resets it. The click has removed the focus, so restore it.
function ChatPage:Choose(color)
  self.color = color
  for name, swatch in pairs(swatches) do
    local size = name == color and SELECTED_SCALE or 1
    swatch.rect.LocalScale = Vector3(size, size, 1)
  end
  self:Get('Field/Text', Platform.Text).Color = color and swatches[color].color or PLAIN_COLOR
  self.field:Activate()
end

function ChatPage:Send()
  local text = self.field.Text:match '^%s*(.-)%s*$'
  if text ~= '' then
    self.field.Text = ''
    -- Players can't write tags or codes. Only a "<" before a ">" could begin a tag. A zero-width space separates a "#" from what follows.
    text = Words.Mask(text)
    text = text:gsub('()<', function(start) return text:find('>', start, true) and '‹' end):gsub('#', '##\u{200b}')
    for _, pair in ipairs(FACES) do
      local face, typed = unpack(pair)
      text = text:gsub(typed:gsub('%p', '%%%0'), ('#f%s,24#n'):format(face))
    end
    Talk.Say(self.color and ('#c%s#n%s#n'):format(self.color, text) or text)
    Quests.RecordDeed 'answer'
  end
  self.field:Activate()
end

-- Keeps the newest lines in view when the window changes and text wraps differently.
function ChatPage:StayAtEnd()
  local list = self:Get('List', Platform.ScrollView)
  local hidden = self:Find('List/Content').Rect.height - self:Find('List').Rect.height
  if self.isAtEnd and hidden ~= self.hidden then
    list.VerticalNormalizedPosition = 0
  end
  self.hidden, self.isAtEnd = hidden, list.VerticalNormalizedPosition <= END_TOLERANCE
end

-- Shows new lines. If the player is reading older ones, the list doesn't scroll, except to a line that he has written himself.
function ChatPage:Step(seconds)
  Talk.Step(seconds)
  self:StayAtEnd()
  if not self.isStale then
    return
  end
  local lines, content = Talk.Lines(), self:Find 'List/Content'
  local isReading = lines[#lines].speaker ~= 'me' and self:Get('List', Platform.ScrollView).VerticalNormalizedPosition > END_TOLERANCE
  local position = content.AnchoredPosition
  if #rows == #lines then                       -- the oldest line was removed, and the others have moved up by its height
    position = position + rows[2].rect.AnchoredPosition - rows[1].rect.AnchoredPosition
  end
  self:Refresh()
  if isReading then
    content.AnchoredPosition = position
  end
end

function ChatPage:Refresh()
  self.isStale = false
  self:SetText('Field/Placeholder', Texts 'talk.write')
  self:SetText('Send/Text', Texts 'talk.send')
  for i, line in ipairs(Talk.Lines()) do
    local speaker = speakers[line.speaker]
    rows[i] = rows[i] or self:Copy('List/Content/Item', 'Line')
    rows[i]:SetSprite('Portrait', 'Global_Hero', speaker.portrait)
    rows[i]:SetRichText('Name', ('#g%d,22#n %s'):format(speaker.faction, Texts('talk.name.' .. line.speaker)))
    rows[i]:SetRichText('Text', line.text or Texts(line.key))
  end

  -- Images in the text need the final layout. Then scroll to the newest line.
  Platform.Engine.Current.UI:UpdateCanvases()
  for _, row in ipairs(rows) do
    row:Get('Name', RichText):Repaint()
    row:Get('Text', RichText):Repaint()
  end
  self:Get('List', Platform.ScrollView).VerticalNormalizedPosition = 0
end

return ChatPage
