import { firstValueFrom, of } from 'rxjs';
import { adjustSpotGrid } from '@/bot/change/adjust/adjustSpotGrid';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import type { BotChangeKind } from '@/bot/change/botChangeKinds';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { transferFunds } from '@/bot/change/money/transferFunds';
import { smartRebalanceUpdatePortfolio } from '@/bot/change/portfolioSettings';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { latestPrice } from '@/market/ticker/latestPrice';
import { gridFunds } from './botGridFundsForTests';
import { gridStops } from './botGridStopsForTests';
import { hedgeChanges } from './botHedgesForTests';
import { createBot, findBot, latest, noop, purchase, trial, type TrialsOf } from './botTrialForTests';

// In each trial, a user opens a form on one device, another device changes the same bot, and then the user confirms the form:
// - `values`: what is compared before and after this.
// - `confirm`: sends the form. `chosen`: what the user has changed in it, as it appears in `values`.
// - `outdatedBy`: changes by the other device of values on which the user relied. Nothing may be sent, so the user opens the form
//   again, and confirms the same choice.
// - `keeps`: other changes by the other device. The form is sent at once, and must not overwrite them.

/** Changes the upper price of a spot grid's range. */
const changeUpperPrice = (bot: ExchangeOrder, top: string) => {
  const grid = runningGridOf(bot);
  if (!grid) throw new Error('This is no grid');
  const range = { top, bottom: String(grid.low), row: String(grid.number) };
  const feeRate = '0.001';
  const symbol = pairForTests(bot.symbol, { amount: 6 });
  const form = rangeFormOf(bot, grid, symbol, range, latestPrice(bot) ?? '', feeRate);
  // The user agrees to a price far from the market, and confirms the range.
  return adjustSpotGrid(bot, () => form, grid, { askPrice: () => of(true), confirm: () => of(range) }, noop);
};

/** Distribution of an added investment among the bot's coins. */
const sharesOf = (bot: ExchangeOrder) => ({ shares: transferableFundsOf(bot)?.shares });
const addFunds = async (bot: ExchangeOrder, amount: string) => {
  const funds = transferableFundsOf(bot);
  if (!funds) throw new Error('This bot takes no funds');
  return transferFunds(bot, funds, { direction: 'in', amount }, { onAccepted: noop, onOutcome: noop });
};

const rule = (rebalance_param: string) => ({
  rebalance_enabled: true,
  rebalance_trigger_type: 'threshold',
  rebalance_param,
});

export const basketRule = trial({
  bot: () => createBot('basket'),
  values: ({ exchangeSROrder }) => ({ rule: exchangeSROrder?.rebalanceParam }),
  confirm: (bot) => changeBasket(bot, { rule: rule('0.03') }),
  chosen: { rule: '0.03' },
  outdatedBy: { 'the rule': (bot) => changeBasket(bot, { rule: rule('0.05') }) },
});

/** Changes of running bots, by kind. Kinds with several trials have variants after a slash. `undefined`: there is no form. */
export const changes: TrialsOf<BotChangeKind> = {
  add: trial({
    bot: () => createBot('spotGrid'),
    values: (bot) => ({ high: runningGridOf(bot)?.high }),
    confirm: (bot) => addFunds(bot, '50'),
    // The added funds aren't among the compared values.
    chosen: {},
    keeps: { 'the range': (bot) => changeUpperPrice(bot, '800000') },
  }),
  'buy once': trial({
    // This bot buys coins regularly. The user adds a single purchase.
    bot: async () => {
      const bot = await findBot('enhanced_aip');
      await purchase(bot, { amount: '50' });
      return latest(bot);
    },
    values: sharesOf,
    confirm: (bot) => addFunds(bot, '20'),
    // The added funds aren't among the compared values.
    chosen: {},
    outdatedBy: { 'the amount of a coin': (bot) => purchase(bot, { amount: '60' }) },
  }),
  'close position': undefined,
  openRound: undefined,
  range: trial({
    bot: () => createBot('spotGrid'),
    values: (bot) => ({ low: runningGridOf(bot)?.low, high: runningGridOf(bot)?.high }),
    confirm: (bot) => changeUpperPrice(bot, '900000'),
    chosen: { high: 900_000 },
    outdatedBy: { 'the range': (bot) => changeUpperPrice(bot, '800000') },
  }),
  'transfer/investment of a basket': trial({
    bot: () => createBot('basket'),
    values: sharesOf,
    confirm: (bot) => addFunds(bot, '20'),
    // The added funds aren't among the compared values.
    chosen: {},
    outdatedBy: {
      'the shares': ({ id }) =>
        firstValueFrom(
          smartRebalanceUpdatePortfolio(
            id,
            [
              { base: 'BTC', percent: '0.1' },
              { base: 'ETH', percent: '0.9' },
            ],
            // Small balances of removed coins are paid out.
            true,
          ),
        ),
    },
  }),
  ...gridStops,
  ...hedgeChanges,
  // Last, as some of them raise the bitcoin price, which then stays higher for all trials that follow.
  ...gridFunds,
};
