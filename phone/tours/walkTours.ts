import { fork } from 'node:child_process';
import type { Fault, Faults } from '../faults';

// The app is used up on several tours. Each has a process, a phone and an exchange to itself: what it finds doesn't depend on the
// others, on how many there are at a time, nor on how fast they are.

const tourCount = 12;

/** Pages that are neighbours have much in common, which one tour tries once. */
export const pagesOf = <Page>(tour: number, pages: Page[]) =>
  pages.slice((tour * pages.length) / tourCount, ((tour + 1) * pages.length) / tourCount);

/** What a tour tells on its way. */
export type News = { fault: Fault } | { pages: number; presses: number; refusals: number };

/** Walks all tours, so many at a time, and tells how much was done. */
export const walkTours = async (atATime: number, { add }: Faults) => {
  const sums = { pages: 0, presses: 0, refusals: 0 };
  const walk = (tour: number) =>
    new Promise<void>((resolve) => {
      const walking = fork('phone/tours/tour.ts', [String(tour)]);
      let isDone = false;
      walking.on('message', (news: News) => {
        if ('fault' in news) return add(news.fault);
        isDone = true;
        for (const what of ['pages', 'presses', 'refusals'] as const) sums[what] += news[what];
      });
      walking.on('exit', (code, signal) => {
        if (!isDone) add({ page: `tour ${tour}`, text: `has ended too soon: ${signal ?? code}` });
        resolve();
      });
    });
  const waiting = Array.from({ length: tourCount }, (_, tour) => tour);
  const work = async () => {
    for (let tour = waiting.shift(); tour !== undefined; tour = waiting.shift()) await walk(tour);
  };
  await Promise.all(Array.from({ length: atATime }, work));
  return sums;
};
