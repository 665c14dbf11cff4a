import { demoUserId } from '../../sandbox/core/demoAccount';
import { type Holding, isRunning } from '../../sandbox/exchange/bots/bot';
import { isMaintained } from '../../sandbox/market/maintenance';
import { buttonsOf, topLayerOf } from '../page';
import type { Phone } from '../phone';
import { runStep } from '../steps';
import { goToStart } from '../tours/ways';
import { botActions, coveredEntries, lockedKinds } from './botActions';
import type { Flow } from './submit';

const closing = 'Close the bot';
/** Each amount in the messages of these actions depends on the ones before it. */
export const profitSequence: readonly string[] = ['Take out profit', 'Reinvest the profit', closing];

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

/** An action of a bot, with the steps that lead to it. */
interface Action {
  name: string;
  steps: readonly string[];
}

const menuButton = 'More';

/** Opens the page of a bot, and then its menu. Returns the actions of both. */
export const readActions = async (phone: Phone, { id, kind: { type } }: Holding): Promise<Action[]> => {
  // Closes the bot's page, and waits on a page without requests: any text that isn't the name of a page has this effect.
  await goToStart(phone, [type]);
  const page = `open:gridProDetail orderId=${id} orderType=${type}`;
  const readNames = async () => buttonsOf(topLayerOf(await phone.call('tree'))).map(({ name }) => name);
  await runStep(phone, page);
  const pageNames = await readNames();
  // The name of the bot follows after that of the action: "More, BTC/USDT, Spot grid".
  const openMenu = `${menuButton}, …`;
  await runStep(phone, openMenu);
  phone.page = page;
  const botName = pageNames.findLast((name) => name.startsWith(`${menuButton}, `))?.slice(menuButton.length);
  const buttons = pageNames.flatMap((button) => {
    const name = botName && button.endsWith(botName) ? button.slice(0, -botName.length) : menuButton;
    return name === menuButton ? [] : { name: name === 'Close' ? closing : name, steps: [page, button] };
  });
  return [...buttons, ...(await readNames()).map((name) => ({ name, steps: [page, openMenu, name] }))];
};

/** The flow of a bot's action. Undefined if `botActions` lacks it. */
export const flowOf = (bot: Holding, { name, steps }: Action): Flow | undefined => {
  const { type } = bot.kind;
  // Types of bots that need other values have an entry of their own.
  const action = botActions[`${type} ${name}`] ?? botActions[name];
  if (!action) return undefined;
  return {
    // Accepts any kind of change.
    change: '',
    ...action,
    steps: [...steps, ...(action.steps ?? [])],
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
    for (const action of await readActions(phone, bot)) {
      const flow = coveredEntries.has(action.name) ? undefined : flowOf(bot, action);
      if (action.name === closing && flow) closings.push(flow);
      else if (flow?.money === 'returns') withdrawals.push(flow);
      else if (flow?.money === 'spends') additions.push(flow);
    }
  return [additions, withdrawals, closings];
};
