import type { Job } from '../jobs';
import { createdBots, type Entry, forms } from './forms';

/** Number of jobs among which the running bots are divided. Each job has its own simulated phone. */
export const botParts = 4;

/** "wallet" for "wallet.move". */
const areaOf = (form: string) => form.replace(/[.].*/, '');

/** Forms of an area share a phone, as some need the same balance or page. */
const areas = [...new Set(Object.keys(forms).map(areaOf))];

/**
 * Jobs with the longest first. "bots 0" to "bots 3" change running bots, "copies" copies published ones, and the area "bot" has
 * the forms for new ones. "lost" repeats some forms whose response was lost.
 */
export const flowJobs: readonly Job[] = [
  ...Array.from({ length: botParts }, (_, part) => `bots ${part}`),
  'copies',
  'lost',
  ...areas,
].map((part) => ['forms', part]);

/** Repeat all forms of an area that move money. They take minutes, so they only run when they are named. */
export const lostResponseJobs: readonly Job[] = areas.map((area) => ['forms', `lost ${area}`]);

/**
 * The flows of an area such as "wallet", or those up to a form such as "wallet.move", which can depend on earlier ones. A flow has
 * the steps that open a form and fill it in. `change` is the kind of change that it ends with, `record` the fields that the
 * created record must have.
 */
export const formsOf = (part: string) => {
  const entries = Object.entries<Entry>(forms).filter(([change]) => areaOf(change) === areaOf(part));
  // 0 for an area: then all its forms are returned.
  const end = entries.findIndex(([change]) => change === part) + 1;
  return entries.slice(0, end || undefined).flatMap(([change, entry]) =>
    // Entries with a reason have no flow.
    !('reason' in entry)
      ? [entry].flat().map((flow) => ({
          ...flow,
          change,
          // `createdBots` has the fields of forms for new bots, such as "bot.create/grid_v5".
          record: {
            ...new Map<string, object>(Object.entries(createdBots)).get(change.replace('bot.create/', '')),
            ...flow.record,
          },
        }))
      : [],
  );
};

/** One form for each way in which the app recognises a repetition. They don't depend on earlier forms. */
const repeatedForms = [
  'bot.create/martingale_single',
  'card.moveIn',
  'earn.invest',
  'earn.investDual',
  'rewards.sendPacket',
  'spot.create',
  'wallet.convert',
  'wallet.withdraw',
] as const satisfies readonly (keyof typeof forms)[];

/** Flows to complete with lost responses: those of an area that move money, or a selection from all areas. */
export const lostFormsOf = (area?: string) =>
  area === undefined
    ? repeatedForms.flatMap((form) => formsOf(form).find(({ change }) => change === form) ?? [])
    : formsOf(area).filter(({ money }) => money && money !== 'keeps');
