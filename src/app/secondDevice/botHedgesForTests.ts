import { firstValueFrom, of } from 'rxjs';
import { vi } from 'vitest';
import { botData } from '@/bot/card/botState';
import { cancelOrderObservable } from '@/bot/change/botActions';
import type { BotChangeKind } from '@/bot/change/botChangeKinds';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { transferMargin } from '@/bot/change/money/margin';
import { changeHedgeStop } from '@/bot/change/stops/hedgeStops';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { appendLeg } from '@/bot/screens/change/position/appendLeg';
import * as confirmation from '@/bot/screens/create/confirmBot';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as questions from '@/component/alert/showQuestion';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { createWithMargin, marginOf, reduceMarginTo, withdrawSomeMargin } from './botFuturesGridForTests';
import { createBot, noError, noop, trial, type TrialsOf } from './botTrialForTests';

// Trials for hedges: bots with a long and a short futures grid.
//
// In each trial, a user opens a form on one device, another device changes the same bot, and then the user confirms the form:
// - `values`: what is compared before and after this.
// - `confirm`: sends the form. `chosen`: what the user has changed in it, as it appears in `values`.
// - `outdatedBy`: changes by the other device of values on which the user relied. Nothing may be sent, so the user opens the form
//   again, and confirms the same choice.
// - `keeps`: other changes by the other device. The form is sent at once, and must not overwrite them.

/** Creates a hedge without its short side, and mocks the form that adds it: the user enters these values, and confirms them. */
const createWithoutShort = () => {
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(pairForTests('BTC.PERP/USDT'));
  vi.spyOn(confirmation, 'confirmBot').mockReturnValue(of(true));
  vi.spyOn(questions, 'showQuestion').mockReturnValue(
    of({
      tab: 'short',
      isCustom: true,
      range: { bottom: '30000', top: '150000', row: '10' },
      gridType: 'arithmetic',
      leverage: 2,
      invest: '250',
    }),
  );
  return createBot('halfHedge');
};

/** Opens the mocked form. */
const addShort = (bot: ExchangeOrder) => appendLeg(bot, 'short');
/** The outcome if the user closes a form without confirming. */
const notConfirmed: ChangeOutcome = { status: 'stopped', done: 0 };

export const addedSide = trial({
  bot: createWithoutShort,
  values: ({ exchangeGridV4FuturesHedgeGridOrder: hedge }) => ({
    margin: hedge?.extra_margin,
    invested: hedge?.short?.quote_investment,
  }),
  confirm: async (bot) => (await addShort(bot)) ?? notConfirmed,
  chosen: { invested: 250 },
  outdatedBy: {
    'the margin': (bot) => transferMargin(bot, { direction: 'in', amount: '50' }, undefined, noop),
  },
});

export const closedHedge = trial({
  bot: createWithoutShort,
  values: ({ exchangeGridV4FuturesHedgeGridOrder: hedge }) => ({
    running: [hedge?.long, hedge?.short].filter((grid) => grid?.isRunning).length,
  }),
  confirm: (bot) => cancelSingleOrder(bot, { onOutcome: noop }),
  chosen: { running: 0 },
  outdatedBy: { 'an added grid': addShort },
});

const setTakeProfit = (bot: ExchangeOrder, price: string) =>
  changeHedgeStop(
    bot,
    { name: 'stop-profit', part: 'all' },
    { stop_type: 'profit_amount', price },
    noError,
    noop,
  );

/** Changes of running hedges. */
export const hedgeChanges = {
  'stop-profit': trial({
    bot: () => createBot('hedge'),
    values: (bot) => ({ stop: String(botData(bot).profit_stop ?? '') }),
    confirm: (bot) => setTakeProfit(bot, '500'),
    chosen: { stop: '500' },
    outdatedBy: { 'the take-profit': (bot) => setTakeProfit(bot, '400') },
  }),
  'transfer/margin of a hedge': trial({
    bot: () => createWithMargin('hedge'),
    values: (bot) => ({
      margin: marginOf(bot),
      isShortRunning: bot.exchangeGridV4FuturesHedgeGridOrder?.short?.isRunning,
    }),
    confirm: (bot) => reduceMarginTo(bot, 30),
    chosen: { margin: 30 },
    outdatedBy: {
      'the margin': withdrawSomeMargin,
      'the short side': (bot) =>
        firstValueFrom(cancelOrderObservable(bot, { short: { convert_into_earn_coin: true } })),
    },
  }),
} satisfies Partial<TrialsOf<BotChangeKind>>;
