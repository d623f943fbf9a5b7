-- What the lords of the realm say to each other. The player's neighbours go on talking while somebody listens.
local Signal = require 'Game/Signal'
local talk = require 'Tables/TalkTable'

local MOST = 60
local FIRST = 5                                 -- lines that are there at the start
local PAUSE, ANSWER = 14, 2.5                   -- seconds

local Talk = { said = Signal.New() }

-- A line holds who speaks, and the key of its text or what the player has written.
local lines = {}
local nextLine, nextAnswer, untilNext = 1, 1, PAUSE
local isAsked = false

local function say(line)
  lines[#lines + 1] = line
  if #lines > MOST then
    table.remove(lines, 1)
  end
  Talk.said(line)
end

local function goOn()
  if nextLine <= #talk.lines then
    say { speaker = talk.lines[nextLine], key = 'talk.line.' .. nextLine }
    nextLine = nextLine + 1
  end
end

for _ = 1, FIRST do
  goOn()
end

function Talk.Lines()
  return lines
end

function Talk.Say(text)
  say { speaker = 'me', text = text }
  isAsked, untilNext = true, ANSWER
end

function Talk.Step(seconds)
  untilNext = untilNext - seconds
  if untilNext > 0 then
    return
  end
  untilNext = PAUSE
  if isAsked then
    isAsked = false
    say { speaker = talk.answers[nextAnswer], key = 'talk.answer.' .. nextAnswer }
    nextAnswer = nextAnswer % #talk.answers + 1
  else
    goOn()
  end
end

return Talk
