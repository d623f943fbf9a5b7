-- What the lords say, newest last, and a field for the player's own words.
local Talk = require 'Game/Talk'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'
local speakers = require('Tables/TalkTable').speakers

local ChatPage = View.New { template = 'Chat' }

-- The faces, and how they are typed.
local FACES = { { 'smile', ':)' }, { 'laugh', ':D' }, { 'angry', ':(' } }

local rows = {}

function ChatPage:OnLoad()
  self.field = self:Get('Field', Platform.InputField)
  for _, pair in ipairs(FACES) do
    local face, typed = unpack(pair)
    local item = self:Copy('Faces/Item', face)
    item:SetSprite('.', 'Global_Face', ('#%s0001'):format(face))
    item:OnClick('.', function() self.field.Text = self.field.Text .. typed end)
  end
  self:OnClick('Send', function() self:Send() end)
  self.field.OnEndEdit:AddListener(function()
    if Platform.Engine.Current.Input:IsKeyDown(Platform.Key.Return) then
      self:Send()
      self.field:Activate()
    end
  end)
  Talk.said:Add(function() self.isStale = true end)
end

function ChatPage:Send()
  local text = self.field.Text:match '^%s*(.-)%s*$'
  if text ~= '' then
    self.field.Text = ''
    for _, pair in ipairs(FACES) do
      local face, typed = unpack(pair)
      text = text:gsub(typed:gsub('%p', '%%%0'), ('#f%s,24#n'):format(face))
    end
    Talk.Say(text)
  end
end

function ChatPage:Step(seconds)
  Talk.Step(seconds)
  if self.isStale then
    self:Write()
  end
end

function ChatPage:Write()
  self.isStale = false
  self:Say('Field/Placeholder', Texts 'talk.write')
  self:Say('Send/Text', Texts 'talk.send')
  for i, line in ipairs(Talk.Lines()) do
    local speaker = speakers[line.speaker]
    rows[i] = rows[i] or self:Copy('List/Content/Item', 'Line')
    rows[i]:SetSprite('Portrait', 'Global_Hero', speaker.portrait)
    rows[i]:SayRich('Name', ('#g%d,22#n %s'):format(speaker.faction, Texts('talk.name.' .. line.speaker)))
    rows[i]:SayRich('Text', line.text or Texts(line.key))
  end

  -- The newest line is the last one.
  Platform.Engine.Current.Ui:UpdateCanvases()
  self:Get('List', Platform.ScrollView).VerticalNormalizedPosition = 0
end

return ChatPage
