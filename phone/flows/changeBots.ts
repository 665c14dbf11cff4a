import { type Holding, isRunning } from '../../sandbox/exchange/bots/bot';
import type { Faults } from '../faults';
import type { Phone } from '../phone';
import { coveredEntries } from './botActions';
import { changeableBotsOf, flowOf, profitSequence, readActions } from './botMenu';
import { tryFlow } from './tryFlow';

const createAgain = 'Create again';

/** Settings that "Create again" repeats. Types of bots without any of them only repeat their type. */
const repeatedSettings = new Set([
  'top',
  'bottom',
  'row',
  'trend',
  'rebalance_param',
  'interval',
  'total_times',
]);

/** Fields of the bot that "Create again" creates. */
const repeatOf = ({ id, kind, request }: Holding) => ({
  type: kind.type,
  copy_type: 'copy_again',
  copy_from: id,
  ...Object.fromEntries(Object.entries(request).filter(([name]) => repeatedSettings.has(name))),
  // Only grids send it in the format of their records. Undefined isn't compared.
  leverage: 'row' in request ? request.leverage : undefined,
});

/** "Create again" comes first, as other actions change the settings that it repeats. `profitSequence` comes last. */
const placeOf = (name: string) => (name === createAgain ? -1 : profitSequence.indexOf(name) + 1);

/**
 * Completes each action of running bots, except `coveredEntries`, once per type of bot, and closes the bot at the end. Returns
 * the number of actions. `isTestedHere` selects the types that this phone tests, by their index.
 */
export const changeBots = async (
  phone: Phone,
  isTestedHere: (kind: number) => boolean,
  faults: Pick<Faults, 'add'>,
) => {
  const done = new Set<string>();
  const bots = changeableBotsOf(phone);
  const types = [...new Set(bots.map(({ kind }) => kind.type))];

  for (const bot of bots) {
    const { type } = bot.kind;
    if (!isTestedHere(types.indexOf(type))) continue;
    // Reads them again after each action, until none is left or the bot has ended.
    while (isRunning(bot)) {
      const actions = await readActions(phone, bot);
      const [action] = actions
        .filter(({ name }) => !coveredEntries.has(name) && !done.has(`${type} ${name}`))
        .toSorted((one, other) => placeOf(one.name) - placeOf(other.name));
      if (!action) break;
      const { name } = action;
      done.add(`${type} ${name}`);
      const record = name === createAgain ? repeatOf(bot) : undefined;
      const flow = flowOf(bot, action);
      if (flow) await tryFlow(phone, { ...flow, record }, faults);
      else
        faults.add({
          page: phone.page,
          text: `"${name}" is never tried: add it to phone/flows/botActions.ts`,
        });
    }
  }
  return done.size;
};
