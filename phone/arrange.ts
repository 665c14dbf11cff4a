import { setTimeout as wait } from 'node:timers/promises';
import type { Engine } from './engine';
import { layOut, placesOf } from './layout';
import type { Place } from './messages';

// Keeps the app told where its views stand.

export const createArranger = (
  { ask }: Engine,
  screen: { width: number; height: number; fontScale: number },
  isRightToLeft: boolean,
) => {
  const known = new Map<number, string>();

  /** Lays out what is drawn now, and tells the app what has moved. */
  const arrange = async () => {
    const page = await ask('tree');
    const frames = await layOut(page, screen, isRightToLeft);
    const places = placesOf(page, frames);
    const moved: [tag: number, place: Place][] = [];
    for (const [tag, frame] of frames) {
      const { x: left = 0, y: top = 0 } = places.get(tag) ?? {};
      const place = { ...frame, left, top };
      const text = Object.values(place).join();
      if (known.get(tag) !== text) moved.push([tag, place]);
      known.set(tag, text);
    }
    if (moved.length) await ask('place', moved);
    return { page, frames };
  };

  let isDue = false;
  let work: Promise<void> | undefined;
  /** Prices change many times a second: what they draw is laid out together. */
  const keepArranged = async () => {
    while (isDue) {
      isDue = false;
      await arrange();
      await wait(250);
    }
    work = undefined;
  };
  return {
    arrange,
    drawn: () => {
      isDue = true;
      // An engine that has ended tells those who wait for it.
      work ??= keepArranged().catch(() => undefined);
    },
  };
};
