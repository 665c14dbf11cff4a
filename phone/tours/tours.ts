import type { Job } from '../jobs';

/** More tours than processors, so that all processors are busy until the end. Too many tours repeat each other's presses. */
const tourCount = 16;

export const tours = Array.from({ length: tourCount }, (_, tour): Job => ['tours', String(tour)]);

/** Returns the pages of a tour. Neighbouring pages share buttons and requests, which a tour tests only once. */
export const pagesOf = <Page>(tour: number, pages: Page[]) =>
  pages.slice((tour * pages.length) / tourCount, ((tour + 1) * pages.length) / tourCount);
