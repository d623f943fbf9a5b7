-- What the lords of the realm say to each other. The player's neighbours go on talking while somebody listens.
local Signal = require 'Game/Signal'
local talk = require 'Tables/TalkTable'

local MOST = 60
local FIRST = 5                                 -- lines that are there at the start
local PAUSE, ANSWER = 14, 2.5                   -- seconds

local Talk = { said = Signal.New() }

-- A line holds who speaks, and the key of its text or what the player has written. isAsked while he waits for an answer.
local state
local untilNext = PAUSE

local function say(line)
  table.insert(state.lines, line)
  if #state.lines > MOST then
    table.remove(state.lines, 1)
  end
  Talk.said(line)
end

local function goOn()
  if state.nextLine <= #talk.lines then
    say { speaker = talk.lines[state.nextLine], key = 'talk.line.' .. state.nextLine }
    state.nextLine = state.nextLine + 1
  end
end

function Talk.Lines()
  return state.lines
end

function Talk.Say(text)
  say { speaker = 'me', text = text }
  state.isAsked, untilNext = true, ANSWER
end

function Talk.Step(seconds)
  untilNext = untilNext - seconds
  if untilNext > 0 then
    return
  end
  untilNext = PAUSE
  if state.isAsked then
    state.isAsked = false
    say { speaker = talk.answers[state.nextAnswer], key = 'talk.answer.' .. state.nextAnswer }
    state.nextAnswer = state.nextAnswer % #talk.answers + 1
  else
    goOn()
  end
end

function Talk.Save()
  return state
end

function Talk.Load(saved)
  state = saved
  if not saved then
    state = { lines = {}, nextLine = 1, nextAnswer = 1 }
    for _ = 1, FIRST do
      goOn()
    end
  end
end

Talk.Load()

return Talk
