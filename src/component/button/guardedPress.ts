import { createContext, type RefObject, useContext, useEffect, useId, useState } from 'react';

// A press is meant for what its user has seen. So the place that was pressed last rests for a moment once something has come
// or gone there; rows wait for the finger before they move, and rest until their new place can be seen; and a button that
// has sent something shows a tick before it takes the next press.

/** Milliseconds in which a press is still meant for what stood there before. */
export const quiet = 750;
/** Milliseconds that it takes to see what has moved, and to aim anew. */
const glance = 400;
/** How far apart one finger presses twice at the same place. */
const sameFinger = 32;

/** `isCovered`: a sheet or dialog has come since. */
let last = { x: -sameFinger, y: -sameFinger, id: '', isCovered: false };
/** Since when the place that was pressed last rests, and for how long. */
let rest = { since: -quiet, time: quiet };

/**
 * What lies under the finger is new, or would do the same once more: a page, a sheet or a row has come or gone, or a change
 * was sent. The place that was pressed last takes no press for a moment.
 */
export const restLastPress = () => {
  rest = { since: performance.now(), time: quiet };
};

/** After a sheet or dialog has gone, the page below is known to its user: only the second half of a double tap is ignored. */
const uncover = () => {
  const now = performance.now();
  const isRestingLonger = rest.since <= now && rest.since + rest.time > now + glance;
  if (!isRestingLonger) rest = { since: now, time: glance };
  // The button that was pressed has gone with the sheet: nothing has to wait for it.
  last = { ...last, id: '' };
};

/** For sheets and dialogs: the last press rests when one opens, and when it begins to close and the page below comes back. */
export const useRestLastPress = (isLeaving = false) =>
  useEffect(() => {
    if (isLeaving) return undefined;
    restLastPress();
    last = { ...last, isCovered: true };
    return uncover;
  }, [isLeaving]);

/** What a row of `StableRows`, or a sheet that has come, tells the buttons in it. */
export interface SteadyRow {
  /** Since when it has stood where it does. */
  place: RefObject<{ since: number }>;
  /** Keeps all rows where they are for a moment. */
  hold: () => void;
}

export const SteadyRowContext = createContext<SteadyRow | undefined>(undefined);

/** Tells a button that its press has begun a change, and that this was sent. */
type TellButton = (news: 'begun' | 'sent') => void;

let tellPressed: TellButton | undefined;

/** Reaches the button whose press is being answered just now. */
export const getPressedButton = () => tellPressed;

/** Answers a press; until that is done, its button can be told. */
const answer = (tell: TellButton, press: () => void) => {
  tellPressed = tell;
  try {
    press();
  } finally {
    tellPressed = undefined;
  }
};

interface PressEvent {
  nativeEvent: { pageX?: number; pageY?: number };
}

/**
 * Ignores presses that were meant for what stood at the same place a moment ago, but for those of `isQuick` buttons. A button
 * that has sent something ignores all presses for a moment: `isSent` lets it say so.
 */
export const useGuardedPress = <Event extends PressEvent>(
  onPress?: ((event: Event) => void) | null,
  isQuick = false,
) => {
  const id = useId();
  const row = useContext(SteadyRowContext);
  const [isSent, setSent] = useState(false);
  useEffect(
    () => () => {
      if (last.id === id) restLastPress();
    },
    [id],
  );
  const press = (event: Event) => {
    if (isSent) return;
    const { pageX: x = 0, pageY: y = 0 } = event.nativeEvent;
    // Keyboards and screen readers choose a thing, not a place: only the button that has just opened a sheet rests for them.
    const hasPlace = Boolean(x || y);
    const now = performance.now();
    const isSame = hasPlace
      ? Math.hypot(x - last.x, y - last.y) < sameFinger
      : last.id === id && last.isCovered;
    const isResting = isSame && now < rest.since + rest.time;
    const isNew = isResting || (hasPlace && row && now < row.place.current.since + glance);
    if (isNew && !isQuick) {
      // A finger that goes on tapping hasn't aimed anew.
      if (isResting) rest = { ...rest, since: now };
      return;
    }
    last = { x, y, id, isCovered: false };
    const tell: TellButton = (news) => {
      if (hasPlace) row?.hold();
      if (news === 'begun') return;
      setSent(true);
      setTimeout(() => setSent(false), quiet);
    };
    answer(tell, () => onPress?.(event));
  };
  return { onPress: onPress ? press : undefined, isSent };
};
