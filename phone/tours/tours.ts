import type { Job } from '../jobs';

/** Enough for all processors to have work until the end. Each tour repeats what it can't know from the others. */
const tourCount = 16;

export const tours = Array.from({ length: tourCount }, (_, tour): Job => [
  'phone/tours/tour.ts',
  String(tour),
]);

/** The pages of a tour. Neighbours have much in common, which is tried once. */
export const pagesOf = <Page>(tour: number, pages: Page[]) =>
  pages.slice((tour * pages.length) / tourCount, ((tour + 1) * pages.length) / tourCount);
