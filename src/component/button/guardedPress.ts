import { createContext, type RefObject, useContext, useEffect, useId, useState } from 'react';
import { handlePress, type NotifyButton } from './pressedButton';

// Pages change while the user reaches for a button, so a press can hit something else than the user aimed at. Three kinds of presses
// are ignored:
// - at the position of the last press, right after something has appeared or disappeared there (`positionBlock`)
// - on a button that has just moved (`MovableRow`)
// - on a button whose change the server has just accepted, while the button shows a tick (`isAccepted`)

/** Milliseconds for which the position of the last press is blocked. */
export const pressBlockDuration = 750;
/** Milliseconds that users need to notice a movement. */
const reactionTime = 400;
/** Maximum distance in pixels between two presses at the same position. */
const maxTapDistance = 32;

interface Press {
  /** Position on the page. Both are 0 for presses by a keyboard or screen reader. */
  x: number;
  y: number;
  /**
   * Id of the pressed button. If this button disappears, the position is blocked, as another one can take its place. Empty if the
   * position must not be blocked then.
   */
  buttonId: string;
}

/** The last press. `isCovered`: a sheet or dialog has opened since. The initial position is out of reach of any press. */
let lastPress = { x: -maxTapDistance, y: -maxTapDistance, buttonId: '', isCovered: false };
/** When the position of the last press was blocked, and for how long, in milliseconds. */
let positionBlock = { since: -pressBlockDuration, duration: pressBlockDuration };

const hasPosition = ({ x, y }: Press) => Boolean(x || y);

/** Whether a press hits the same target as the last one, so that it can be an unwanted repetition. */
const hitsLastTarget = (press: Press) => {
  // Presses by keyboard have no position, and are usually repeated on purpose. The exception is a button that has just opened a
  // sheet: a second press would open it twice.
  if (!hasPosition(press)) return press.buttonId === lastPress.buttonId && lastPress.isCovered;
  return Math.hypot(press.x - lastPress.x, press.y - lastPress.y) < maxTapDistance;
};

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
  lastPress = { ...lastPress, buttonId: '' };
};

/**
 * For sheets and dialogs. Blocks the last pressed position when one opens, and more briefly when it closes: at the start of its
 * closing animation (`isLeaving`), or when it is removed.
 */
export const useBlockLastPress = (isLeaving = false) =>
  useEffect(() => {
    if (isLeaving) return undefined;
    blockLastPress();
    lastPress = { ...lastPress, isCovered: true };
    return blockDoubleTap;
  }, [isLeaving]);

/** What a row of `StableRows` or a `TapGuard` provides to the buttons inside. */
export interface MovableRow {
  /** `since`: time of the last movement, by `performance.now()`. */
  lastMove: RefObject<{ since: number }>;
  /** Keeps all rows in place for a moment. */
  hold: () => void;
}

export const MovableRowContext = createContext<MovableRow | undefined>(undefined);

interface PressEvent {
  nativeEvent: { pageX?: number; pageY?: number };
}

/**
 * Ignores presses that were aimed at something else, except for `isQuick` buttons such as "back", which users press repeatedly.
 * The returned `isAccepted` is true while the button is briefly disabled, after the server has accepted its change.
 */
export const useGuardedPress = <Event extends PressEvent>(
  onPress?: ((event: Event) => void) | null,
  isQuick = false,
) => {
  const buttonId = useId();
  const row = useContext(MovableRowContext);
  const [isAccepted, setAccepted] = useState(false);
  // Another button can take the place of one that disappears.
  useEffect(
    () => () => {
      if (lastPress.buttonId === buttonId) blockLastPress();
    },
    [buttonId],
  );
  const handleEvent = (event: Event) => {
    if (isAccepted) return;
    const { pageX = 0, pageY = 0 } = event.nativeEvent;
    const press = { x: pageX, y: pageY, buttonId };
    const now = performance.now();
    const isBlocked = hitsLastTarget(press) && now < positionBlock.since + positionBlock.duration;
    const hasJustMoved =
      hasPosition(press) && row !== undefined && now < row.lastMove.current.since + reactionTime;
    if (!isQuick && (isBlocked || hasJustMoved)) {
      // Repeated taps extend the blocking.
      if (isBlocked) positionBlock = { ...positionBlock, since: now };
      return;
    }
    lastPress = { ...press, isCovered: false };
    // Called if the press changes something on the server: when the request starts, and when the server has accepted it.
    const notify: NotifyButton = (progress) => {
      if (hasPosition(press)) row?.hold();
      if (progress === 'started') return;
      setAccepted(true);
      setTimeout(() => setAccepted(false), pressBlockDuration);
    };
    handlePress(notify, () => onPress?.(event));
  };
  return { onPress: onPress ? handleEvent : undefined, isAccepted };
};
