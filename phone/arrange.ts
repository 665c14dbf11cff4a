import type { Engine } from './engine';
import { layOut, placesOf } from './layout';
import type { Place } from './messages';

/** Milliseconds between two layouts. Prices change many times a second; their changes are laid out together. */
const period = 250;

/** Lays out what the app has drawn, and sends it the positions of its views. */
export const createArranger = (
  { call }: Engine,
  screen: { width: number; height: number; fontScale: number },
  isRightToLeft: boolean,
  now: () => number,
) => {
  /** Last sent place of each view, as text. */
  const lastSent = new Map<number, string>();
  /** The app has drawn something since the last layout. */
  let isDue = false;
  let lastTime = -Infinity;

  /** Lays out the current page. Sends the app the views that have moved. */
  const arrange = async () => {
    isDue = false;
    lastTime = now();
    const page = await call('tree');
    const frames = await layOut(page, screen, isRightToLeft);
    const places = placesOf(page, frames);
    const moved: [tag: number, place: Place][] = [];
    for (const [tag, frame] of frames) {
      // Frames are relative to the parent view, places to the screen.
      const { x: left = 0, y: top = 0 } = places.get(tag) ?? {};
      const place = { ...frame, left, top };
      const text = Object.values(place).join();
      if (lastSent.get(tag) !== text) moved.push([tag, place]);
      lastSent.set(tag, text);
    }
    if (moved.length) await call('place', moved);
    return { page, frames };
  };

  return {
    arrange,
    /** Called when the app has drawn something. */
    drawn: () => {
      isDue = true;
    },
    /** Whether `arrange` has to be called now. */
    isDue: () => isDue && now() >= lastTime + period,
  };
};
