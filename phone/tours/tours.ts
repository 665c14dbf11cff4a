import type { Job } from '../jobs';

/**
 * A tour opens a part of the app's pages and presses their buttons. There are more tours than processors, so that all are busy
 * until the end. With too many, tours repeat each other's presses.
 */
const tourCount = 16;

export const tours = Array.from({ length: tourCount }, (_, tour): Job => ['tours', String(tour)]);

/** Returns the pages of a tour. Neighbouring pages share buttons and requests, which a tour tests only once. */
export const pagesOf = <Page>(tour: number, pages: Page[]) =>
  pages.slice((tour * pages.length) / tourCount, ((tour + 1) * pages.length) / tourCount);
