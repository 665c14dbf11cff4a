import { createContext, type RefObject, useContext, useEffect, useId, useState } from 'react';

// Ignores presses that were aimed at something else: the last pressed position is blocked briefly when something appears or
// disappears there, rows stay in place after a touch, and a button that has sent something shows a tick before it accepts the
// next press.

/** Milliseconds for which the last pressed position is blocked. */
export const pressBlockDuration = 750;
/** Milliseconds that users need to notice a movement. */
const reactionTime = 400;
/** Maximum distance in pixels between two presses at the same position. */
const maxTapDistance = 32;

/** The last press. `isCovered`: a sheet or dialog has opened since. */
let last = { x: -maxTapDistance, y: -maxTapDistance, id: '', isCovered: false };
/** Blocking of the last pressed position, in milliseconds. */
let blocked = { since: -pressBlockDuration, time: pressBlockDuration };

/** Blocks the last pressed position briefly, after a page, sheet or row has appeared or disappeared, or a change was sent. */
export const blockLastPress = () => {
  blocked = { since: performance.now(), time: pressBlockDuration };
};

/** After a sheet or dialog has closed, only the second half of a double tap is ignored, as the user knows the page below. */
const blockDoubleTap = () => {
  const now = performance.now();
  const isRestingLonger = blocked.since <= now && blocked.since + blocked.time > now + reactionTime;
  if (!isRestingLonger) blocked = { since: now, time: reactionTime };
  // The pressed button was removed with the sheet, so its removal must not block the position again.
  last = { ...last, id: '' };
};

/** For sheets and dialogs: blocks the last press when one opens, and when it starts to close. */
export const useBlockLastPress = (isLeaving = false) =>
  useEffect(() => {
    if (isLeaving) return undefined;
    blockLastPress();
    last = { ...last, isCovered: true };
    return blockDoubleTap;
  }, [isLeaving]);

/** Position data that a row of `StableRows` or a `TapGuard` provides to its buttons. */
export interface StableRow {
  /** Time of the last movement. */
  place: RefObject<{ since: number }>;
  /** Keeps all rows in place for a moment. */
  hold: () => void;
}

export const StableRowContext = createContext<StableRow | undefined>(undefined);

/** Notifies a button that its press has started a change, or that it was sent. */
type TellButton = (news: 'begun' | 'sent') => void;

let pressedButton: TellButton | undefined;

/** The button whose press is currently being handled. */
export const getPressedButton = () => pressedButton;

/** Handles a press. Meanwhile, `getPressedButton` returns its button. */
const answer = (tell: TellButton, press: () => void) => {
  pressedButton = tell;
  try {
    press();
  } finally {
    pressedButton = undefined;
  }
};

interface PressEvent {
  nativeEvent: { pageX?: number; pageY?: number };
}

/**
 * Ignores presses that were aimed at something else at the same position, except for `isQuick` buttons. `isSent`: the button has
 * just sent something and is briefly disabled.
 */
export const useGuardedPress = <Event extends PressEvent>(
  onPress?: ((event: Event) => void) | null,
  isQuick = false,
) => {
  const id = useId();
  const row = useContext(StableRowContext);
  const [isSent, setSent] = useState(false);
  useEffect(
    () => () => {
      if (last.id === id) blockLastPress();
    },
    [id],
  );
  const press = (event: Event) => {
    if (isSent) return;
    const { pageX: x = 0, pageY: y = 0 } = event.nativeEvent;
    // Keyboards and screen readers press without a position. For them, only the button that has just opened a sheet is blocked.
    const hasPlace = Boolean(x || y);
    const now = performance.now();
    const isSame = hasPlace
      ? Math.hypot(x - last.x, y - last.y) < maxTapDistance
      : last.id === id && last.isCovered;
    const isBlocked = isSame && now < blocked.since + blocked.time;
    const isNew = isBlocked || (hasPlace && row && now < row.place.current.since + reactionTime);
    if (isNew && !isQuick) {
      // Repeated taps extend the blocking.
      if (isBlocked) blocked = { ...blocked, since: now };
      return;
    }
    last = { x, y, id, isCovered: false };
    const tell: TellButton = (news) => {
      if (hasPlace) row?.hold();
      if (news === 'begun') return;
      setSent(true);
      setTimeout(() => setSent(false), pressBlockDuration);
    };
    answer(tell, () => onPress?.(event));
  };
  return { onPress: onPress ? press : undefined, isSent };
};
