-- The chat of the realm. The computer-controlled lords continue their conversation while the chat is open.
local Signal = require 'Game/Signal'
local talk = require 'Tables/TalkTable'

local MAX_LINES = 60
local INITIAL_LINES = 5                         -- lines in a new game
local LINE_INTERVAL, ANSWER_DELAY = 14, 2.5     -- seconds

local Talk = { said = Signal.New() }

-- Fields of a line: speaker, and either the key of its text or the text that the player wrote. state.isAsked means that nobody has answered
-- the player's line yet.
local state
local untilNext = LINE_INTERVAL

local function say(line)
  table.insert(state.lines, line)
  if #state.lines > MAX_LINES then
    table.remove(state.lines, 1)
  end
  Talk.said(line)
end

local function sayNext()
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
  state.isAsked, untilNext = true, ANSWER_DELAY
end

function Talk.Step(seconds)
  untilNext = untilNext - seconds
  if untilNext > 0 then
    return
  end
  untilNext = LINE_INTERVAL
  if state.isAsked then
    state.isAsked = false
    say { speaker = talk.answers[state.nextAnswer], key = 'talk.answer.' .. state.nextAnswer }
    state.nextAnswer = state.nextAnswer % #talk.answers + 1
  else
    sayNext()
  end
end

function Talk.Save()
  return state
end

function Talk.Load(saved)
  state = saved
  if not saved then
    state = { lines = {}, nextLine = 1, nextAnswer = 1 }
    for _ = 1, INITIAL_LINES do
      sayNext()
    end
  end
end

Talk.Load()

return Talk
