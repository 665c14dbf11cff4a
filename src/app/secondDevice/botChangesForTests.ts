import { firstValueFrom, of } from 'rxjs';
import { botData, isPaused } from '@/bot/card/botState';
import { adjustGrid, currentRangeOf } from '@/bot/change/adjust/adjustFuturesGrid';
import { adjustSpotGrid } from '@/bot/change/adjust/adjustSpotGrid';
import { cancelOrderObservable } from '@/bot/change/botActions';
import type { BotChangeKind } from '@/bot/change/changeBot';
import { changeLeverage } from '@/bot/change/leverage/changeLeverage';
import { transferMargin } from '@/bot/change/money/margin';
import { commitReinvestment } from '@/bot/change/money/reinvest';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { transferFunds } from '@/bot/change/money/transferFunds';
import { withdrawProfit } from '@/bot/change/money/withdrawProfit';
import { cancelPause, pauseGrid } from '@/bot/change/pause/pauseFuturesGrid';
import { smartRebalanceUpdatePortfolio } from '@/bot/change/portfolioSettings';
import { addFundsParams } from '@/bot/change/position/add';
import { reducePosition } from '@/bot/change/position/reduce';
import { cancelTriggers } from '@/bot/change/position/triggers';
import { changeTriggerPrice, startNow } from '@/bot/change/start/startFuturesGrid';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { changeHedgeStop } from '@/bot/change/stops/hedgeStops';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  latest,
  createBot,
  findBot,
  type Act,
  trial,
  type TrialsOf,
  purchase,
  priceAt,
  noop,
  noError,
} from './botTrialForTests';

// In each trial, a user opens a form on one device, another device changes the same bot, and then the user confirms the form:
// - `values`: the bot's settings that are compared before and after this.
// - `confirm`: sends the form. `chosen`: what the user has changed in it, as it appears in `values`.
// - `stoppedBy`: changes by the other device of values on which the user relied. Nothing may be sent then.
// - `keeps`: other changes by the other device. The form is sent, and must not overwrite them.

const futuresGridOf = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder) => {
  if (!grid) throw new Error('This is no futures grid');
  return grid;
};
/** `trailing` is the take-profit. */
const stopsOf = (bot: ExchangeOrder) => {
  const { stop, stopHigh, loss_stop_type, trailing, condition } = futuresGridOf(bot);
  return { stop, stopHigh, loss_stop_type, trailing, condition };
};
/** Keeps the prices of the range, but changes the number of its grids. */
const changeGridCount: Act = (bot) => {
  const range = { ...currentRangeOf(bot), row: '25' };
  return adjustGrid(bot, { type: 'adjust_params', ...range, is_reinvest: false }, noop);
};
const raiseLeverage: Act = (bot) =>
  changeLeverage(bot, { leverage: '3', returned: new SafeDecimal(0) }, noop);

/** Works for futures grids and hedges. */
const marginOf = (bot: ExchangeOrder) =>
  (bot.exchangeGridV4FuturesHedgeGridOrder ?? futuresGridOf(bot)).extra_margin;
const addMargin: Act = (bot) => transferMargin(bot, { direction: 'in', amount: '100' }, undefined, noop);
/** Withdraws the margin except for an amount. */
const reduceMarginTo = (bot: ExchangeOrder, remaining: number) =>
  transferMargin(bot, { direction: 'out', amount: String(marginOf(bot) - remaining) }, undefined, noop);
const createWithMargin = async (name: 'futuresGrid' | 'hedge') => {
  const bot = await createBot(name);
  await addMargin(bot);
  return latest(bot);
};
const takeOutMargin: Act = (bot) => reduceMarginTo(bot, 50);

/** Distribution of an added investment among the bot's coins. */
const sharesOf = (bot: ExchangeOrder) => ({ shares: transferableFundsOf(bot)?.shares });
const addFunds = async (bot: ExchangeOrder, amount: string) => {
  const funds = transferableFundsOf(bot);
  if (!funds) throw new Error('This bot takes no funds');
  return transferFunds(bot, funds, { direction: 'in', amount }, { onAccepted: noop, onOutcome: noop });
};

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

const setStopLoss: Act = (bot) =>
  changeStop(bot, 'stop-loss', { stop_type: 'price', price: '15000' }, noError, noop);

const pauseOf = (bot: ExchangeOrder) => ({
  up: futuresGridOf(bot).trigger_pause_price_up,
  down: futuresGridOf(bot).trigger_pause_price_down,
  isPaused: isPaused(bot),
});
const createWithPausePrices = async () => {
  const bot = await createBot('futuresGrid');
  await pauseGrid(bot, { up: '900000', down: '20000' }, noop);
  return latest(bot);
};

/** Sets the lower and the upper stop-loss of a neutral grid. An empty price removes one. */
const neutralStop = (bot: ExchangeOrder, price: string, stopLossHigh: string) =>
  changeStop(bot, 'stop-loss', { stop_type: 'price', price, stopLossHigh }, noError, noop);

/** Changes of running bots. `undefined`: there is no form. */
export const changes: TrialsOf<BotChangeKind> = {
  // Futures grids get funds by `adjust`.
  add: trial({
    bot: () => createBot('spotGrid'),
    values: (bot) => ({ high: runningGridOf(bot)?.high }),
    confirm: (bot) => addFunds(bot, '50'),
    // The added funds aren't among the compared values.
    chosen: {},
    keeps: { 'the range': (bot) => adjustSpot(bot, '800000') },
  }),
  adjust: trial({
    bot: () => createWithMargin('futuresGrid'),
    values: (bot) => ({
      row: futuresGridOf(bot).number,
      leverage: futuresGridOf(bot).leverage,
      margin: marginOf(bot),
    }),
    confirm: (bot) => adjustGrid(bot, addFundsParams(bot, { investment: '100' }), noop),
    // The added funds aren't among the compared values.
    chosen: {},
    stoppedBy: { range: changeGridCount, leverage: raiseLeverage },
    keeps: { 'the margin': takeOutMargin },
  }),
  'adjust/at a price': trial({
    bot: () => createBot('futuresGrid'),
    values: (bot) => ({ ...pendingPricesOf(bot), leverage: futuresGridOf(bot).leverage }),
    confirm: (bot) => addAt(bot, '30000'),
    chosen: { additions: ['30000'] },
    stoppedBy: {
      'a pending addition': (bot) => addAt(bot, '40000'),
      leverage: raiseLeverage,
    },
  }),
  'buy once': trial({
    bot: async () => {
      const bot = await findBot('enhanced_aip');
      await purchase(bot, { amount: '50' });
      return latest(bot);
    },
    values: sharesOf,
    confirm: (bot) => addFunds(bot, '20'),
    // The added funds aren't among the compared values.
    chosen: {},
    stoppedBy: { 'the amount of a coin': (bot) => purchase(bot, { amount: '60' }) },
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
    stoppedBy: {
      'the price': async (bot) => {
        await cancelTriggers(bot, 'in', noop);
        return addAt(await latest(bot), await priceAt(0.8));
      },
      'a pending reduction': async (bot) => reduceAt(bot, await priceAt(1.15)),
    },
  }),
  'close position': undefined,
  condition: trial({
    bot: () => createBot('futuresGrid', { condition: '20000' }),
    values: stopsOf,
    confirm: (bot) => changeTriggerPrice(bot, '21000', noop),
    chosen: { condition: 21_000 },
    stoppedBy: { 'the trigger price': (bot) => changeTriggerPrice(bot, '22000', noop) },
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
    stoppedBy: { leverage: raiseLeverage, 'the stop-loss': setStopLoss },
    keeps: { 'the margin': takeOutMargin },
  }),
  openRound: undefined,
  pause: trial({
    bot: () => createBot('futuresGrid'),
    values: pauseOf,
    confirm: (bot) =>
      pauseGrid(bot, { up: '900000', down: String(futuresGridOf(bot).trigger_pause_price_down || '') }, noop),
    chosen: { up: 900_000 },
    stoppedBy: {
      'the upper price': (bot) => pauseGrid(bot, { up: '800000' }, noop),
      'the lower price': (bot) => pauseGrid(bot, { down: '20000' }, noop),
    },
  }),
  'pause/without the upper price': trial({
    bot: createWithPausePrices,
    values: pauseOf,
    confirm: (bot) => pauseGrid(bot, { down: String(pauseOf(bot).down || '20000') }, noop),
    chosen: { up: 0, down: 20_000 },
    // Without both prices, the grid would pause immediately.
    stoppedBy: { 'the lower price': (bot) => pauseGrid(bot, { up: '900000' }, noop) },
  }),
  'pause/cancelled': trial({
    bot: createWithPausePrices,
    values: pauseOf,
    confirm: (bot) => cancelPause(bot, noop),
    chosen: { up: 0, down: 0 },
    stoppedBy: { 'the upper price': (bot) => pauseGrid(bot, { up: '800000', down: '20000' }, noop) },
  }),
  range: trial({
    bot: () => createBot('spotGrid'),
    values: (bot) => ({ low: runningGridOf(bot)?.low, high: runningGridOf(bot)?.high }),
    confirm: (bot) => adjustSpot(bot, '900000'),
    chosen: { high: 900_000 },
    stoppedBy: { 'the range': (bot) => adjustSpot(bot, '800000') },
  }),
  reduce: trial({
    bot: () => createWithMargin('futuresGrid'),
    values: (bot) => ({ ...pendingPricesOf(bot), margin: marginOf(bot) }),
    confirm: (bot) => reduceAt(bot, '90000'),
    chosen: { reductions: ['90000'] },
    stoppedBy: {
      'a pending reduction': (bot) => reduceAt(bot, '80000'),
    },
    keeps: { 'the margin': takeOutMargin },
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
    stoppedBy: { range: changeGridCount },
  }),
  start: trial({
    bot: () => createBot('futuresGrid', { condition: '20000' }),
    values: stopsOf,
    // `[]`: no stops have to be removed for the start.
    confirm: (bot) => startNow(bot, [], noop),
    // 0 means no trigger price.
    chosen: { condition: 0 },
    stoppedBy: { 'the stop-loss': setStopLoss },
  }),
  'stop-loss': trial({
    bot: () => createBot('futuresGrid', { trend: 'no_trend' }),
    values: stopsOf,
    confirm: (bot) => neutralStop(bot, String(futuresGridOf(bot).stop || ''), '900000'),
    chosen: { stopHigh: 900_000, loss_stop_type: 'price' },
    stoppedBy: {
      'the upper price': (bot) => neutralStop(bot, '', '800000'),
      'the lower price': (bot) => neutralStop(bot, '20000', ''),
    },
    keeps: {
      'the take-profit': (bot) =>
        changeStop(bot, 'stop-profit', { stop_type: 'profit_amount', price: '9000' }, noError, noop),
    },
  }),
  'stop-loss/without the lower price': trial({
    bot: async () => {
      const bot = await createBot('futuresGrid', { trend: 'no_trend' });
      await neutralStop(bot, '20000', '900000');
      return latest(bot);
    },
    values: stopsOf,
    confirm: (bot) => neutralStop(bot, '', String(futuresGridOf(bot).stopHigh || '900000')),
    chosen: { stop: 0, stopHigh: 900_000 },
    // Without both prices, the grid would have no stop-loss.
    stoppedBy: { 'the upper price': (bot) => neutralStop(bot, '20000', '') },
  }),
  'stop-loss/only the upper price': trial({
    bot: () => createBot('futuresGrid', { trend: 'no_trend' }),
    values: stopsOf,
    confirm: (bot) => neutralStop(bot, '', '900000'),
    chosen: { stop: 0, stopHigh: 900_000, loss_stop_type: 'price' },
    stoppedBy: {
      'the unit': (bot) =>
        changeStop(bot, 'stop-loss', { stop_type: 'profit_ratio', price: '-0.5' }, noError, noop),
    },
  }),
  'stop-profit': trial({
    bot: () => createBot('hedge'),
    values: (bot) => ({ stop: String(botData(bot).profit_stop ?? '') }),
    confirm: (bot) => changeHedgeStop(bot, { side: 'tp', of: 'all' }, profitStop('500'), noError, noop),
    chosen: { stop: '500' },
    stoppedBy: {
      'the take-profit': (bot) =>
        changeHedgeStop(bot, { side: 'tp', of: 'all' }, profitStop('400'), noError, noop),
    },
  }),
  transfer: trial({
    bot: () => createWithMargin('futuresGrid'),
    values: (bot) => {
      const { leverage, stop, quote_investment: investment } = futuresGridOf(bot);
      return { leverage, stop, investment, margin: marginOf(bot) };
    },
    confirm: (bot) => reduceMarginTo(bot, 30),
    chosen: { margin: 30 },
    stoppedBy: {
      leverage: raiseLeverage,
      'the margin': takeOutMargin,
      'the stop-loss': setStopLoss,
      'the investment': (bot) => adjustGrid(bot, addFundsParams(bot, { investment: '50' }), noop),
    },
  }),
  'transfer/margin of a hedge': trial({
    bot: () => createWithMargin('hedge'),
    values: (bot) => ({
      margin: marginOf(bot),
      isShortRunning: bot.exchangeGridV4FuturesHedgeGridOrder?.short?.isRunning,
    }),
    confirm: (bot) => reduceMarginTo(bot, 30),
    chosen: { margin: 30 },
    stoppedBy: {
      'the margin': takeOutMargin,
      'the short side': (bot) =>
        firstValueFrom(cancelOrderObservable(bot, { short: { convert_into_earn_coin: true } })),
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
    keeps: { 'the margin': takeOutMargin },
  }),
  'transfer/investment of a basket': trial({
    bot: () => createBot('basket'),
    values: sharesOf,
    confirm: (bot) => addFunds(bot, '20'),
    // The added funds aren't among the compared values.
    chosen: {},
    stoppedBy: {
      'the shares': ({ id }) =>
        firstValueFrom(
          smartRebalanceUpdatePortfolio(
            id,
            [
              { base: 'BTC', percent: '0.1' },
              { base: 'ETH', percent: '0.9' },
            ],
            true,
          ),
        ),
    },
  }),
};
const profitStop = (price: string) => ({ stop_type: 'profit_amount', price }) as const;

const adjustSpot = (bot: ExchangeOrder, top: string, addedLevels = 0) => {
  const grid = runningGridOf(bot);
  if (!grid) throw new Error('This is no grid');
  const range = { top, bottom: String(grid.low), row: String(grid.number + addedLevels) };
  const form = rangeFormOf(
    bot,
    grid,
    pairForTests(bot.symbol, { amount: 6 }),
    range,
    latestPrice(bot) ?? '',
    // The fee rate.
    '0.001',
  );
  // The user agrees to a price far from the market, and confirms the range.
  return adjustSpotGrid(bot, () => form, grid, { askPrice: () => of(true), confirm: () => of(range) }, noop);
};
