import { demoUserId } from '../../sandbox/core/demoAccount';
import { type Holding, isRunning } from '../../sandbox/exchange/bots/bot';
import { isMaintained } from '../../sandbox/market/maintenance';
import { buttonsOf, topLayerOf } from '../page';
import type { Phone } from '../phone';
import { runStep } from '../steps';
import { goToStart } from '../tours/ways';
import { botActions, coveredEntries, lockedKinds } from './botActions';
import type { Flow } from './submit';

/** Each amount in the messages of these actions depends on the ones before it. */
export const profitSequence: readonly string[] = ['Take out profit', 'Reinvest the profit', 'Close the bot'];

/** Running bots of the user, except those whose pair is under maintenance. */
export const changeableBotsOf = (phone: Phone) =>
  phone.sandbox
    .exchange()
    .holdings.of(demoUserId)
    .filter(
      (bot) =>
        isRunning(bot) &&
        !isMaintained(bot.pair.symbol) &&
        // The sandbox doesn't count repeated dual investments as bots, but the app shows them with the same menu.
        (bot.kind.isBot !== false || bot.kind.type === 'dual_auto'),
    );

/** The name of the bot follows after the start of the button's name. */
const stepsToMenu = ({ id, kind }: Holding) => [
  `open:gridProDetail orderId=${id} orderType=${kind.type}`,
  'More, …',
];

/** Opens the menu of a bot, and returns the names of its entries. */
export const readMenu = async (phone: Phone, bot: Holding): Promise<string[]> => {
  // Closes the bot's page, and waits on a page without requests: any text that isn't the name of a page has this effect.
  await goToStart(phone, [bot.kind.type]);
  const steps = stepsToMenu(bot);
  for (const step of steps) await runStep(phone, step);
  phone.page = steps[0] ?? '';
  return buttonsOf(topLayerOf(await phone.call('tree'))).map(({ name }) => name);
};

/** The flow of an entry in a bot's menu. Undefined if `botActions` lacks it. */
export const actionOf = (bot: Holding, name: string): Flow | undefined => {
  const { type } = bot.kind;
  // Types of bots that need other values have an entry of their own.
  const action = botActions[`${type} ${name}`] ?? botActions[name];
  if (!action) return undefined;
  return {
    // Accepts any kind of change.
    change: '',
    ...action,
    steps: [...stepsToMenu(bot), name, ...(action.steps ?? [])],
    // These bots only return money at the end of their term, so the balance isn't checked.
    money: lockedKinds.has(type) ? undefined : action.money,
  };
};

/**
 * The changes of running bots that move money, once per type of bot: additions, withdrawals and closings. An ended bot no longer
 * offers the others.
 */
export const moneyFlowsOf = async (phone: Phone): Promise<Flow[][]> => {
  const bots = new Map(changeableBotsOf(phone).map((bot) => [bot.kind.type, bot]));
  const additions: Flow[] = [];
  const withdrawals: Flow[] = [];
  const closings: Flow[] = [];
  for (const bot of bots.values())
    for (const name of await readMenu(phone, bot)) {
      const flow = coveredEntries.has(name) ? undefined : actionOf(bot, name);
      if (name === 'Close the bot' && flow) closings.push(flow);
      else if (flow?.money === 'returns') withdrawals.push(flow);
      else if (flow?.money === 'spends') additions.push(flow);
    }
  return [additions, withdrawals, closings];
};
