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
  const lastSent = new Map<number, string>();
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
    isDue: () => isDue && now() >= lastTime + period,
  };
};
