import { demoUserId } from '../../sandbox/core/demoAccount';
import { type Holding, isRunning } from '../../sandbox/exchange/bots/bot';
import { isMaintained } from '../../sandbox/market/maintenance';
import type { Faults } from '../faults';
import { buttonsOf, topLayerOf } from '../page';
import type { Phone } from '../phone';
import { runStep } from '../steps';
import { goToStart } from '../tours/ways';
import { botActions, coveredEntries, lockedKinds } from './botActions';
import { tryFlow } from './tryFlow';

/** Start of the button's name. The name of the bot follows. */
const menu = 'More, …';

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

/**
 * Completes each action in the menus of running bots, except `coveredEntries`, once per type of bot. Closing the bot is the last
 * entry of a menu. Returns the number of actions. `isTestedHere` selects the types that this phone tests, by their index.
 */
export const changeBots = async (
  phone: Phone,
  isTestedHere: (kind: number) => boolean,
  faults: Pick<Faults, 'add'>,
) => {
  const done = new Set<string>();
  const bots = phone.sandbox
    .exchange()
    .holdings.of(demoUserId)
    .filter(
      (bot) =>
        isRunning(bot) &&
        !isMaintained(bot.pair.symbol) &&
        // The sandbox doesn't count repeated dual investments as bots, but the app shows them with the same menu.
        (bot.kind.isBot !== false || bot.kind.type === 'dual_auto'),
    );
  const types = [...new Set(bots.map(({ kind }) => kind.type))];

  for (const bot of bots) {
    const { type } = bot.kind;
    if (!isTestedHere(types.indexOf(type))) continue;
    const open = [`open:gridProDetail orderId=${bot.id} orderType=${type}`, menu];
    // Opens the menu again for each action, until none is left or the bot has ended.
    for (;;) {
      // Closes the bot's page, and waits on a page without requests: any text that isn't the name of a page has this effect.
      await goToStart(phone, [type]);
      if (!isRunning(bot)) break;
      phone.page = open[0] ?? '';
      for (const step of open) await runStep(phone, step);
      const names = buttonsOf(topLayerOf(await phone.call('tree'))).map(({ name }) => name);
      const untried = names.filter((one) => !coveredEntries.has(one) && !done.has(`${type} ${one}`));
      // Comes first, as other actions change the settings that it repeats.
      const name = untried.find((one) => one === createAgain) ?? untried[0];
      if (!name) break;
      done.add(`${type} ${name}`);
      // Types of bots that need other values have an entry of their own.
      const action = botActions[`${type} ${name}`] ?? botActions[name];
      const steps = [...open, name, ...(action?.steps ?? [])];
      // These bots only return money at the end of their term, so the balance isn't checked.
      const money = lockedKinds.has(type) ? undefined : action?.money;
      const record = name === createAgain ? repeatOf(bot) : undefined;
      // An empty `change` accepts any kind of change.
      if (action) await tryFlow(phone, { change: '', ...action, steps, money, record }, faults);
      else
        faults.add({
          page: phone.page,
          text: `"${name}" is never tried: add it to phone/flows/botActions.ts`,
        });
    }
  }
  return done.size;
};
