import { createContext, type RefObject, useContext, useEffect, useId, useState } from 'react';

// Ignores presses that were aimed at something else. If something appears or disappears at the last pressed position, that is
// blocked briefly. Rows stay in place after a touch. After an accepted change, its button shows a tick before it accepts the next
// press.

/** Milliseconds for which the last pressed position is blocked. */
export const pressBlockDuration = 750;
/** Milliseconds that users need to notice a movement. */
const reactionTime = 400;
/** Maximum distance in pixels between two presses at the same position. */
const maxTapDistance = 32;

/** The last press. `isCovered`: a sheet or dialog has opened since. The initial position is out of reach of any press. */
let lastPress = { x: -maxTapDistance, y: -maxTapDistance, id: '', isCovered: false };
/** Blocking of the last pressed position, in milliseconds. */
let positionBlock = { since: -pressBlockDuration, duration: pressBlockDuration };

/** Blocks the last pressed position briefly, after a page, sheet or row has appeared or disappeared, or a change was sent. */
export const blockLastPress = () => {
  positionBlock = { since: performance.now(), duration: pressBlockDuration };
};

/** After a sheet or dialog has closed, only the second half of a double tap is ignored, as the user knows the page below. */
const blockDoubleTap = () => {
  const now = performance.now();
  // `since` is only later than `now` if a test has replaced the clock.
  const isBlockedLonger =
    positionBlock.since <= now && positionBlock.since + positionBlock.duration > now + reactionTime;
  if (!isBlockedLonger) positionBlock = { since: now, duration: reactionTime };
  // The pressed button was removed with the sheet, so its removal must not block the position again.
  lastPress = { ...lastPress, id: '' };
};

/** For sheets and dialogs: blocks the last press when one opens, and when it starts to close. */
export const useBlockLastPress = (isLeaving = false) =>
  useEffect(() => {
    if (isLeaving) return undefined;
    blockLastPress();
    lastPress = { ...lastPress, isCovered: true };
    return blockDoubleTap;
  }, [isLeaving]);

/** Position data that a row of `StableRows` or a `TapGuard` provides to its buttons. */
export interface StableRow {
  /** `since`: time of the last movement, by `performance.now()`. */
  place: RefObject<{ since: number }>;
  /** Keeps all rows in place for a moment. */
  hold: () => void;
}

export const StableRowContext = createContext<StableRow | undefined>(undefined);

/** Notifies a button that its press has started a change ("begun"), and that the server has accepted it ("sent"). */
type NotifyButton = (progress: 'begun' | 'sent') => void;

let pressedButton: NotifyButton | undefined;

/** The button whose press is currently being handled. `change` notifies it about the request. */
export const getPressedButton = () => pressedButton;

/** Handles a press. Meanwhile, `getPressedButton` returns its button. */
const handlePress = (notify: NotifyButton, press: () => void) => {
  pressedButton = notify;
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
 * Ignores presses that were aimed at something else, except for `isQuick` buttons such as "back", which users press repeatedly.
 * The returned `isSent` is true while the button is briefly disabled, after the server has accepted its change.
 */
export const useGuardedPress = <Event extends PressEvent>(
  onPress?: ((event: Event) => void) | null,
  isQuick = false,
) => {
  const id = useId();
  const row = useContext(StableRowContext);
  const [isSent, setSent] = useState(false);
  // Another button can take the place of one that disappears.
  useEffect(
    () => () => {
      if (lastPress.id === id) blockLastPress();
    },
    [id],
  );
  const press = (event: Event) => {
    if (isSent) return;
    const { pageX: x = 0, pageY: y = 0 } = event.nativeEvent;
    // Keyboards and screen readers press without a position. For them, only the button that has just opened a sheet is blocked.
    const hasPosition = Boolean(x || y);
    const now = performance.now();
    const isSamePosition = hasPosition
      ? Math.hypot(x - lastPress.x, y - lastPress.y) < maxTapDistance
      : lastPress.id === id && lastPress.isCovered;
    const isBlocked = isSamePosition && now < positionBlock.since + positionBlock.duration;
    const isMisdirected = isBlocked || (hasPosition && row && now < row.place.current.since + reactionTime);
    if (isMisdirected && !isQuick) {
      // Repeated taps extend the blocking.
      if (isBlocked) positionBlock = { ...positionBlock, since: now };
      return;
    }
    lastPress = { x, y, id, isCovered: false };
    const notify: NotifyButton = (progress) => {
      if (hasPosition) row?.hold();
      if (progress === 'begun') return;
      setSent(true);
      setTimeout(() => setSent(false), pressBlockDuration);
    };
    handlePress(notify, () => onPress?.(event));
  };
  return { onPress: onPress ? press : undefined, isSent };
};
