import type { Job } from '../jobs';
import { type Entry, forms } from './forms';

/** Number of phones among which the running bots are divided. */
export const botParts = 4;

/** "wallet" for "wallet.move". */
const areaOf = (form: string) => form.replace(/[.].*/, '');

/** Forms of an area share a phone, as some need the same balance or page. */
const areas = [...new Set(Object.keys(forms).map(areaOf))];

/** One job per area. The longest start first. */
export const flowJobs: readonly Job[] = [
  ...Array.from({ length: botParts }, (_, part) => `bots ${part}`),
  'copies',
  ...areas,
].map((part) => ['phone/flows/tryForms.ts', part]);

/** The flows of an area, with the kind of change that they end with. */
export const formsOf = (area: string) =>
  Object.entries<Entry>(forms).flatMap(([change, entry]) =>
    areaOf(change) === area && !('reason' in entry)
      ? [entry].flat().map((flow) => ({ ...flow, change }))
      : [],
  );
