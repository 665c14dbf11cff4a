import type { Job } from '../jobs';
import { type Entry, forms } from './forms';

/** Running bots are shared out among so many phones, by their kind. */
export const botParts = 4;

const areaOf = (form: string) => form.replace(/[.].*/, '');

/** Areas whose forms need the same balance or the same page share a phone. */
const areas = [...new Set(Object.keys(forms).map(areaOf))];

/** The slow ones first. */
export const flowJobs: readonly Job[] = [
  ...Array.from({ length: botParts }, (_, part) => `bots ${part}`),
  'copies',
  ...areas,
].map((part) => ['phone/flows/tryForms.ts', part]);

/** The forms of an area, each with the kind of change that it ends with. */
export const formsOf = (area: string) =>
  Object.entries<Entry>(forms).flatMap(([change, entry]) =>
    areaOf(change) === area && !('reason' in entry)
      ? [entry].flat().map((flow) => ({ ...flow, change }))
      : [],
  );
