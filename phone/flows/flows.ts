import type { Job } from '../jobs';
import { createdBots, type Entry, forms } from './forms';
import type { Flow } from './submit';

/** Number of jobs among which the running bots are divided. Each job has its own simulated phone. */
export const botParts = 4;

/** "wallet" for "wallet.move". */
const areaOf = (form: string) => form.replace(/[.].*/, '');

/** Forms of an area share a phone, as some need the same balance or page. */
const areas = [...new Set(Object.keys(forms).map(areaOf))];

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

/** Whether a form moves an amount that it states, so that a second one can be recognised. */
export const canRepeat = ({ money, isUnnamed }: Pick<Flow, 'money' | 'isUnnamed'>) =>
  money !== undefined && money !== 'keeps' && !isUnnamed;

const notLost: ReadonlySet<string> = new Set([
  // Changes several bots with one press: only the response of the first is lost.
  'bot.change',
  // These change an order that is filled before the phone has restarted.
  'futures.slippage',
  'spot.cancelOneClick',
  'spot.slippage',
]);

/** Flows that "lost" repeats. Those that move no money only prepare the others. */
export const lostFormsOf = (area: string) => formsOf(area).filter(({ change }) => !notLost.has(change));

/**
 * Jobs with the longest first. "bots 0" to "bots 3" change running bots, "copies" copies published ones, and the area "bot" has
 * the forms for new ones. "lost earn" repeats the forms of an area whose response was lost, "lost bots" changes of running bots.
 */
export const flowJobs: readonly Job[] = [
  ...['bots', ...areas.filter((area) => lostFormsOf(area).some(canRepeat))].map((area) => `lost ${area}`),
  ...Array.from({ length: botParts }, (_, part) => `bots ${part}`),
  'copies',
  ...areas,
].map((part) => ['forms', part]);
