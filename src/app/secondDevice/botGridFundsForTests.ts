import { of } from 'rxjs';
import { adjustGrid, currentRangeOf } from '@/bot/change/adjust/adjustFuturesGrid';
import type { BotChangeKind } from '@/bot/change/botChangeKinds';
import { changeLeverage } from '@/bot/change/leverage/changeLeverage';
import { commitReinvestment } from '@/bot/change/money/reinvest';
import { withdrawProfit } from '@/bot/change/money/withdrawProfit';
import { addFundsParams } from '@/bot/change/position/add';
import { reducePosition } from '@/bot/change/position/reduce';
import { cancelTriggers } from '@/bot/change/position/triggers';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  createWithMargin,
  futuresGridOf,
  marginOf,
  reduceMarginTo,
  setStopLoss,
  withdrawSomeMargin,
} from './botFuturesGridForTests';
import { type Act, createBot, latest, noop, priceAt, trial, type TrialsOf } from './botTrialForTests';

// Trials for the investment, margin, leverage and profit of futures grids.
//
// In each trial, a user opens a form on one device, another device changes the same bot, and then the user confirms the form:
// - `values`: what is compared before and after this.
// - `confirm`: sends the form. `chosen`: what the user has changed in it, as it appears in `values`.
// - `outdatedBy`: changes by the other device of values on which the user relied. Nothing may be sent, so the user opens the form
//   again, and confirms the same choice.
// - `keeps`: other changes by the other device. The form is sent at once, and must not overwrite them.

/** Keeps the prices of the range, but changes the number of its grids. */
const changeGridCount: Act = (bot) => {
  const range = { ...currentRangeOf(bot), row: '25' };
  return adjustGrid(bot, { type: 'adjust_params', ...range, is_reinvest: false }, noop);
};
const raiseLeverage: Act = (bot) =>
  changeLeverage(bot, { leverage: '3', returned: new SafeDecimal(0) }, noop);

/** The prices of pending additions and reductions. */
const pendingPricesOf = (bot: ExchangeOrder) => {
  const { invest_in_triggers, invest_out_triggers } = futuresGridOf(bot);
  const [additions, reductions] = [invest_in_triggers, invest_out_triggers].map((triggers) =>
    triggers.map(({ condition }: Data) => condition),
  );
  return { additions, reductions };
};
const addAt = (bot: ExchangeOrder, condition: string) =>
  adjustGrid(bot, addFundsParams(bot, { investment: '100', condition }), noop);
const reduceAt = (bot: ExchangeOrder, condition: string) => {
  const amount = new SafeDecimal(futuresGridOf(bot).position).div(4).toFixed(5);
  // `of(true)`: the user agrees to a reduction without a payout.
  return reducePosition(bot, { amount, condition }, () => of(true), noop);
};

export const gridFunds = {
  adjust: trial({
    bot: () => createWithMargin('futuresGrid'),
    values: (bot) => ({
      row: futuresGridOf(bot).number,
      leverage: futuresGridOf(bot).leverage,
      margin: marginOf(bot),
    }),
    // Adds funds. Other bots have a kind of its own for that: `add`.
    confirm: (bot) => adjustGrid(bot, addFundsParams(bot, { investment: '100' }), noop),
    // The added funds aren't among the compared values.
    chosen: {},
    outdatedBy: { range: changeGridCount, leverage: raiseLeverage },
    keeps: { 'the margin': withdrawSomeMargin },
  }),
  'adjust/at a price': trial({
    bot: () => createBot('futuresGrid'),
    values: (bot) => ({ ...pendingPricesOf(bot), leverage: futuresGridOf(bot).leverage }),
    confirm: (bot) => addAt(bot, '30000'),
    chosen: { additions: ['30000'] },
    outdatedBy: {
      'a pending addition': (bot) => addAt(bot, '40000'),
      leverage: raiseLeverage,
    },
  }),
  'cancel triggers': trial({
    bot: async () => {
      const bot = await createBot('futuresGrid');
      await addAt(bot, await priceAt(0.9));
      return latest(bot);
    },
    values: pendingPricesOf,
    // Without a direction, cancels additions ("in") and reductions ("out").
    confirm: (bot) => cancelTriggers(bot, undefined, noop),
    chosen: { additions: [], reductions: [] },
    outdatedBy: {
      'the price': async (bot) => {
        await cancelTriggers(bot, 'in', noop);
        return addAt(await latest(bot), await priceAt(0.8));
      },
      'a pending reduction': async (bot) => reduceAt(bot, await priceAt(1.15)),
    },
  }),
  leverage: trial({
    bot: () => createWithMargin('futuresGrid'),
    values: (bot) => ({
      stop: futuresGridOf(bot).stop,
      leverage: futuresGridOf(bot).leverage,
      margin: marginOf(bot),
    }),
    confirm: (bot) => changeLeverage(bot, { leverage: '4', returned: new SafeDecimal(0) }, noop),
    chosen: { leverage: 4 },
    outdatedBy: { leverage: raiseLeverage, 'the stop-loss': setStopLoss },
    keeps: { 'the margin': withdrawSomeMargin },
  }),
  reduce: trial({
    bot: () => createWithMargin('futuresGrid'),
    values: (bot) => ({ ...pendingPricesOf(bot), margin: marginOf(bot) }),
    confirm: (bot) => reduceAt(bot, '90000'),
    chosen: { reductions: ['90000'] },
    outdatedBy: {
      'a pending reduction': (bot) => reduceAt(bot, '80000'),
    },
    keeps: { 'the margin': withdrawSomeMargin },
  }),
  reinvest: trial({
    bot: async ({ movePrice }) => {
      const bot = await createBot('futuresGrid');
      // The rise creates the profit that is reinvested.
      await movePrice('BTC', 1.05);
      return latest(bot);
    },
    values: (bot) => ({ row: futuresGridOf(bot).number }),
    // `true`: the user agrees that a stop-loss may be removed for it.
    confirm: (bot) => commitReinvestment(bot, true, noop),
    // The reinvested profit isn't among the compared values.
    chosen: {},
    outdatedBy: { range: changeGridCount },
  }),
  transfer: trial({
    bot: () => createWithMargin('futuresGrid'),
    values: (bot) => {
      const { leverage, stop, quote_investment: investment } = futuresGridOf(bot);
      return { leverage, stop, investment, margin: marginOf(bot) };
    },
    confirm: (bot) => reduceMarginTo(bot, 30),
    chosen: { margin: 30 },
    outdatedBy: {
      leverage: raiseLeverage,
      'the margin': withdrawSomeMargin,
      'the stop-loss': setStopLoss,
      'the investment': (bot) => adjustGrid(bot, addFundsParams(bot, { investment: '50' }), noop),
    },
  }),
  'transfer/profit': trial({
    bot: async ({ movePrice }) => {
      const bot = await createWithMargin('futuresGrid');
      // The rise creates the profit that is withdrawn.
      await movePrice('BTC', 1.05);
      return latest(bot);
    },
    values: (bot) => ({ margin: marginOf(bot) }),
    confirm: (bot) => withdrawProfit(bot, '0.01', undefined, noop),
    // The withdrawn profit isn't among the compared values.
    chosen: {},
    keeps: { 'the margin': withdrawSomeMargin },
  }),
} satisfies Partial<TrialsOf<BotChangeKind>>;
