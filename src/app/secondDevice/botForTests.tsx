import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { expect, onTestFinished, vi } from 'vitest';
import { botData, isPaused } from '@/bot/card/botState';
import {
  defaultConfig,
  getBotCustomizationsConfigAPI,
  setBotCustomizationsConfigAPI,
  useFGOrderConfig,
} from '@/bot/card/cardFields';
import { adjustGrid, currentRangeOf } from '@/bot/change/adjust/adjustFuturesGrid';
import { adjustSpotGrid } from '@/bot/change/adjust/adjustSpotGrid';
import { changePriceRange, priceRangeOf } from '@/bot/change/adjust/priceRange';
import { changeablePurchasesOf, changePurchase } from '@/bot/change/adjust/recurringPlan';
import { changeRoundSignal, roundSignalOf } from '@/bot/change/adjust/roundSignal';
import { changeTrailing } from '@/bot/change/adjust/trailing';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import { changeSlippage } from '@/bot/change/basket/changeSlippage';
import { cancelOrderObservable, changeOrderTriggerPrices } from '@/bot/change/botActions';
import type { BotChangeKind } from '@/bot/change/changeBot';
import type { BotSettingKind } from '@/bot/change/changeSetting';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { feeRateOf, setFeeRate } from '@/bot/change/describe/feeRate';
import { noteOf, writeNote } from '@/bot/change/describe/nameAndNote';
import { dissolveGroup, saveGroup } from '@/bot/change/group/botGroups';
import { changeLeverage } from '@/bot/change/leverage/changeLeverage';
import { changeAutoReinvest } from '@/bot/change/money/autoReinvest';
import { changeFSAAutoSettleFlag, isAutoSettled } from '@/bot/change/money/autoSettlement';
import { transferMargin } from '@/bot/change/money/margin';
import { commitReinvestment } from '@/bot/change/money/reinvest';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { transferFunds } from '@/bot/change/money/transferFunds';
import { withdrawProfit } from '@/bot/change/money/withdrawProfit';
import { cancelPause, pauseGrid } from '@/bot/change/pause/pauseFuturesGrid';
import { pauseSpotGrid } from '@/bot/change/pause/pauseSpotGrid';
import { smartRebalanceUpdatePortfolio } from '@/bot/change/portfolioSettings';
import { addFundsParams } from '@/bot/change/position/add';
import { reducePosition } from '@/bot/change/position/reduce';
import { cancelTriggers } from '@/bot/change/position/triggers';
import { type CopyOffer, copyOfferQuery, publish } from '@/bot/change/publish/publishing';
import { readBot } from '@/bot/change/readBot';
import { changeTriggerPrice, startNow } from '@/bot/change/start/startFuturesGrid';
import { changeCoinsAfterStop, coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { changeCopyStop, copyStopsOf } from '@/bot/change/stops/copyStops';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { changeHedgeStop } from '@/bot/change/stops/hedgeStops';
import { changePercentStop, percentStopsOf } from '@/bot/change/stops/percentStops';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import { rangeFormOf, runningGridOf } from '@/bot/grid/runningGrid';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { startAfterDelay } from '@/bot/martingale/signals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV3 } from '@/bot/read/newerGrids';
import { appendLeg } from '@/bot/screens/change/position/appendLeg';
import * as confirmation from '@/bot/screens/create/confirmBot';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as questions from '@/component/alert/showQuestion';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import type { AreaTrials, Sandbox, StartTrial } from './trialsForTests';

// Forms that `secondDevice.test` opens while another device changes a value. A change in `reliedOn` must stop the request, one in
// `untouched` must not. Prices such as 20,000 and 900,000 are too far away to be reached.

const noop = () => {};
/** Validation of a stop before it is sent, which finds no problem. */
const noError = () => undefined;

type Pair = { base: string; quote: string };
const spot: Pair = { base: 'BTC', quote: 'USDT' };
const perpetual: Pair = { base: 'BTC.PERP', quote: 'USDT' };

/** A bitcoin price relative to the current one. */
const priceAt = async (factor: number, { base, quote }: Pair = perpetual) =>
  String(Math.round((await firstValueFrom(querySymbolTicker(base, quote))) * factor));

const rangeFor = async (pair: Pair) => ({
  ...pair,
  top: await priceAt(1.4, pair),
  bottom: await priceAt(0.6, pair),
  row: 20,
  grid_type: 'geometric',
  trend: 'long',
  leverage: '2',
});

const requests = {
  spotGrid: async (more?: Data) => ({
    gridProParam: {
      type: 'grid_v5',
      ...(await rangeFor(spot)),
      leverage: '1',
      earn_coin: 'USDT',
      base_total_investment: '0',
      quote_total_investment: '500',
      ...more,
    },
  }),
  futuresGrid: async (more?: Data) => ({
    gridProParam: {
      type: 'future_grid_v4',
      ...(await rangeFor(perpetual)),
      quote_investment: '600',
      ...more,
    },
  }),
  hedge: async () => {
    const long = { ...(await rangeFor(perpetual)), quote_investment: '300' };
    const type = 'future_hedge_grid';
    return { gridProParam: { type, ...perpetual, long, short: { ...long, trend: 'short' } } };
  },
  /** Without the short side, which can be added later. */
  halfHedge: async () => {
    const long = { ...(await rangeFor(perpetual)), quote_investment: '300' };
    return { gridProParam: { type: 'future_hedge_grid', ...perpetual, long } };
  },
  martingale: async () => ({
    gridProParam: {
      type: 'martingale',
      quote: 'USDT',
      total_invest: '500',
      coins: [
        {
          base: 'BTC',
          price_scale_type: 'percentage',
          price_scale_param: '0.2',
          take_profit_ratio: '0.9',
          safety_orders: 1,
          volume_scale: '1',
        },
      ],
    },
  }),
  basket: async () => ({
    smartRebalance: {
      quote: 'USDT',
      investment: '200',
      portfolio: [
        { base: 'BTC', percent: '0.9' },
        { base: 'ETH', percent: '0.1' },
      ],
      rebalance_enabled: true,
      rebalance_trigger_type: 'threshold',
      rebalance_param: '0.01',
    },
  }),
} satisfies Record<string, (more?: Data) => Promise<OrderRequest>>;

const latest = async ({ id, orderType }: { id: string; orderType: string }) => {
  const bot = await firstValueFrom(readBot({ id, orderType }));
  if (!bot) throw new Error('The bot is gone');
  return bot;
};

/** Returns a function that creates a bot, which is closed after the test. */
const created = (name: keyof typeof requests, more?: Data) => async () => {
  const { orderId: id = '', orderType } = await firstValueFrom(createOrder(await requests[name](more)));
  const bot = await latest({ id, orderType });
  onTestFinished(async () => void (await cancelSingleOrder(await latest(bot), { onOutcome: noop })));
  return bot;
};
/** Returns a function that loads a bot of this type, which the sandbox already has. */
const existing = (type: string) => async () => {
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes: [type] }));
  if (!orders[0]) throw new Error(`No ${type} is running`);
  return latest(orders[0]);
};

type Act = (bot: ExchangeOrder) => Promise<unknown>;
/** Like `Trial`, but its functions receive the latest record of the bot. `chosen`: the values that `confirm` changes. */
interface BotTrial<Values extends object> {
  bot: (sandbox: Sandbox) => Promise<ExchangeOrder>;
  values: (bot: ExchangeOrder) => Values;
  confirm: (bot: ExchangeOrder) => Promise<ChangeOutcome>;
  chosen: Partial<Values>;
  reliedOn?: Record<string, Act>;
  untouched?: Record<string, Act>;
}

const trial =
  <Values extends object>({ bot: start, ...about }: BotTrial<Values>): StartTrial =>
  async (sandbox) => {
    const bot = await start(sandbox);
    const withLatest = <Result,>(changes: Record<string, (bot: ExchangeOrder) => Promise<Result>> = {}) =>
      Object.fromEntries(
        Object.entries(changes).map(([name, act]) => [name, async () => act(await latest(bot))]),
      );
    return {
      open: async () => {
        const displayedBot = await latest(bot);
        return () => about.confirm(displayedBot);
      },
      read: async () => about.values(await latest(bot)),
      expected: (before) => ({ ...before, ...about.chosen }),
      reliedOn: withLatest(about.reliedOn),
      untouched: withLatest(about.untouched),
    };
  };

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
const withMargin = (name: 'futuresGrid' | 'hedge') => async () => {
  const bot = await created(name)();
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
const withPausePrices = async () => {
  const bot = await created('futuresGrid')();
  await pauseGrid(bot, { up: '900000', down: '20000' }, noop);
  return latest(bot);
};

/** Sets the lower and the upper stop-loss of a neutral grid. An empty price removes one. */
const neutralStop = (bot: ExchangeOrder, price: string, stopLossHigh: string) =>
  changeStop(bot, 'stop-loss', { stop_type: 'price', price, stopLossHigh }, noError, noop);

/** Kinds with several trials have variants, such as `pause/cancelled`. */
type TrialsOf<Kind extends string> = Record<Kind, StartTrial> &
  Partial<Record<`${Kind}/${string}`, StartTrial>>;
/** Changes of running bots. `undefined`: there is no form. */
const changes: TrialsOf<BotChangeKind> = {
  // Futures grids get funds by `adjust`.
  add: trial({
    bot: created('spotGrid'),
    values: (bot) => ({ high: runningGridOf(bot)?.high }),
    confirm: (bot) => addFunds(bot, '50'),
    // The added funds aren't among the compared values.
    chosen: {},
    untouched: { 'the range': (bot) => adjustSpot(bot, '800000') },
  }),
  adjust: trial({
    bot: withMargin('futuresGrid'),
    values: (bot) => ({
      row: futuresGridOf(bot).number,
      leverage: futuresGridOf(bot).leverage,
      margin: marginOf(bot),
    }),
    confirm: (bot) => adjustGrid(bot, addFundsParams(bot, { investment: '100' }), noop),
    // The added funds aren't among the compared values.
    chosen: {},
    reliedOn: { range: changeGridCount, leverage: raiseLeverage },
    untouched: { 'the margin': takeOutMargin },
  }),
  'adjust/at a price': trial({
    bot: created('futuresGrid'),
    values: (bot) => ({ ...pendingPricesOf(bot), leverage: futuresGridOf(bot).leverage }),
    confirm: (bot) => addAt(bot, '30000'),
    chosen: { additions: ['30000'] },
    reliedOn: {
      'a pending addition': (bot) => addAt(bot, '40000'),
      leverage: raiseLeverage,
    },
  }),
  'buy once': trial({
    bot: async () => {
      const bot = await existing('enhanced_aip')();
      await purchase(bot, { amount: '50' });
      return latest(bot);
    },
    values: sharesOf,
    confirm: (bot) => addFunds(bot, '20'),
    // The added funds aren't among the compared values.
    chosen: {},
    reliedOn: { 'the amount of a coin': (bot) => purchase(bot, { amount: '60' }) },
  }),
  'cancel triggers': trial({
    bot: async () => {
      const bot = await created('futuresGrid')();
      await addAt(bot, await priceAt(0.9));
      return latest(bot);
    },
    values: pendingPricesOf,
    // Without a direction, cancels additions ("in") and reductions ("out").
    confirm: (bot) => cancelTriggers(bot, undefined, noop),
    chosen: { additions: [], reductions: [] },
    reliedOn: {
      'the price': async (bot) => {
        await cancelTriggers(bot, 'in', noop);
        return addAt(await latest(bot), await priceAt(0.8));
      },
      'a pending reduction': async (bot) => reduceAt(bot, await priceAt(1.15)),
    },
  }),
  'close position': undefined,
  condition: trial({
    bot: created('futuresGrid', { condition: '20000' }),
    values: stopsOf,
    confirm: (bot) => changeTriggerPrice(bot, '21000', noop),
    chosen: { condition: 21_000 },
    reliedOn: { 'the trigger price': (bot) => changeTriggerPrice(bot, '22000', noop) },
  }),
  leverage: trial({
    bot: withMargin('futuresGrid'),
    values: (bot) => ({
      stop: futuresGridOf(bot).stop,
      leverage: futuresGridOf(bot).leverage,
      margin: marginOf(bot),
    }),
    confirm: (bot) => changeLeverage(bot, { leverage: '4', returned: new SafeDecimal(0) }, noop),
    chosen: { leverage: 4 },
    reliedOn: { leverage: raiseLeverage, 'the stop-loss': setStopLoss },
    untouched: { 'the margin': takeOutMargin },
  }),
  openRound: undefined,
  pause: trial({
    bot: created('futuresGrid'),
    values: pauseOf,
    confirm: (bot) =>
      pauseGrid(bot, { up: '900000', down: String(futuresGridOf(bot).trigger_pause_price_down || '') }, noop),
    chosen: { up: 900_000 },
    reliedOn: {
      'the upper price': (bot) => pauseGrid(bot, { up: '800000' }, noop),
      'the lower price': (bot) => pauseGrid(bot, { down: '20000' }, noop),
    },
  }),
  'pause/without the upper price': trial({
    bot: withPausePrices,
    values: pauseOf,
    confirm: (bot) => pauseGrid(bot, { down: String(pauseOf(bot).down || '20000') }, noop),
    chosen: { up: 0, down: 20_000 },
    // Without both prices, the grid would pause immediately.
    reliedOn: { 'the lower price': (bot) => pauseGrid(bot, { up: '900000' }, noop) },
  }),
  'pause/cancelled': trial({
    bot: withPausePrices,
    values: pauseOf,
    confirm: (bot) => cancelPause(bot, noop),
    chosen: { up: 0, down: 0 },
    reliedOn: { 'the upper price': (bot) => pauseGrid(bot, { up: '800000', down: '20000' }, noop) },
  }),
  range: trial({
    bot: created('spotGrid'),
    values: (bot) => ({ low: runningGridOf(bot)?.low, high: runningGridOf(bot)?.high }),
    confirm: (bot) => adjustSpot(bot, '900000'),
    chosen: { high: 900_000 },
    reliedOn: { 'the range': (bot) => adjustSpot(bot, '800000') },
  }),
  reduce: trial({
    bot: withMargin('futuresGrid'),
    values: (bot) => ({ ...pendingPricesOf(bot), margin: marginOf(bot) }),
    confirm: (bot) => reduceAt(bot, '90000'),
    chosen: { reductions: ['90000'] },
    reliedOn: {
      'a pending reduction': (bot) => reduceAt(bot, '80000'),
    },
    untouched: { 'the margin': takeOutMargin },
  }),
  reinvest: trial({
    bot: async ({ movePrice }) => {
      const bot = await created('futuresGrid')();
      // The rise creates the profit that is reinvested.
      await movePrice('BTC', 1.05);
      return latest(bot);
    },
    values: (bot) => ({ row: futuresGridOf(bot).number }),
    // `true`: the user agrees that a stop-loss may be removed for it.
    confirm: (bot) => commitReinvestment(bot, true, noop),
    // The reinvested profit isn't among the compared values.
    chosen: {},
    reliedOn: { range: changeGridCount },
  }),
  start: trial({
    bot: created('futuresGrid', { condition: '20000' }),
    values: stopsOf,
    // `[]`: no stops have to be removed for the start.
    confirm: (bot) => startNow(bot, [], noop),
    // 0 means no trigger price.
    chosen: { condition: 0 },
    reliedOn: { 'the stop-loss': setStopLoss },
  }),
  'stop-loss': trial({
    bot: created('futuresGrid', { trend: 'no_trend' }),
    values: stopsOf,
    confirm: (bot) => neutralStop(bot, String(futuresGridOf(bot).stop || ''), '900000'),
    chosen: { stopHigh: 900_000, loss_stop_type: 'price' },
    reliedOn: {
      'the upper price': (bot) => neutralStop(bot, '', '800000'),
      'the lower price': (bot) => neutralStop(bot, '20000', ''),
    },
    untouched: {
      'the take-profit': (bot) =>
        changeStop(bot, 'stop-profit', { stop_type: 'profit_amount', price: '9000' }, noError, noop),
    },
  }),
  'stop-loss/without the lower price': trial({
    bot: async () => {
      const bot = await created('futuresGrid', { trend: 'no_trend' })();
      await neutralStop(bot, '20000', '900000');
      return latest(bot);
    },
    values: stopsOf,
    confirm: (bot) => neutralStop(bot, '', String(futuresGridOf(bot).stopHigh || '900000')),
    chosen: { stop: 0, stopHigh: 900_000 },
    // Without both prices, the grid would have no stop-loss.
    reliedOn: { 'the upper price': (bot) => neutralStop(bot, '20000', '') },
  }),
  'stop-loss/only the upper price': trial({
    bot: created('futuresGrid', { trend: 'no_trend' }),
    values: stopsOf,
    confirm: (bot) => neutralStop(bot, '', '900000'),
    chosen: { stop: 0, stopHigh: 900_000, loss_stop_type: 'price' },
    reliedOn: {
      'the unit': (bot) =>
        changeStop(bot, 'stop-loss', { stop_type: 'profit_ratio', price: '-0.5' }, noError, noop),
    },
  }),
  'stop-profit': trial({
    bot: created('hedge'),
    values: (bot) => ({ stop: String(botData(bot).profit_stop ?? '') }),
    confirm: (bot) => changeHedgeStop(bot, { side: 'tp', of: 'all' }, profitStop('500'), noError, noop),
    chosen: { stop: '500' },
    reliedOn: {
      'the take-profit': (bot) =>
        changeHedgeStop(bot, { side: 'tp', of: 'all' }, profitStop('400'), noError, noop),
    },
  }),
  transfer: trial({
    bot: withMargin('futuresGrid'),
    values: (bot) => {
      const { leverage, stop, quote_investment: investment } = futuresGridOf(bot);
      return { leverage, stop, investment, margin: marginOf(bot) };
    },
    confirm: (bot) => reduceMarginTo(bot, 30),
    chosen: { margin: 30 },
    reliedOn: {
      leverage: raiseLeverage,
      'the margin': takeOutMargin,
      'the stop-loss': setStopLoss,
      'the investment': (bot) => adjustGrid(bot, addFundsParams(bot, { investment: '50' }), noop),
    },
  }),
  'transfer/margin of a hedge': trial({
    bot: withMargin('hedge'),
    values: (bot) => ({
      margin: marginOf(bot),
      isShortRunning: bot.exchangeGridV4FuturesHedgeGridOrder?.short?.isRunning,
    }),
    confirm: (bot) => reduceMarginTo(bot, 30),
    chosen: { margin: 30 },
    reliedOn: {
      'the margin': takeOutMargin,
      'the short side': (bot) =>
        firstValueFrom(cancelOrderObservable(bot, { short: { convert_into_earn_coin: true } })),
    },
  }),
  'transfer/profit': trial({
    bot: async ({ movePrice }) => {
      const bot = await withMargin('futuresGrid')();
      // The rise creates the profit that is withdrawn.
      await movePrice('BTC', 1.05);
      return latest(bot);
    },
    values: (bot) => ({ margin: marginOf(bot) }),
    confirm: (bot) => withdrawProfit(bot, '0.01', undefined, noop),
    // The withdrawn profit isn't among the compared values.
    chosen: {},
    untouched: { 'the margin': takeOutMargin },
  }),
  'transfer/investment of a basket': trial({
    bot: created('basket'),
    values: sharesOf,
    confirm: (bot) => addFunds(bot, '20'),
    // The added funds aren't among the compared values.
    chosen: {},
    reliedOn: {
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

/** Sets a stop by price, without a message on success. */
const gridStop = (
  bot: ExchangeOrder,
  type: 'condition' | 'stop-loss' | 'stop-profit',
  price: string,
  delay = '0',
) => changeGridStop(bot, type, { stop_type: 'price', price, delay }, '', noError);
/** `trailing` is the take-profit. */
const gridStopsOf = (bot: ExchangeOrder) => {
  const { stop, trailing, condition } = runningGridOf(bot) ?? {};
  return { stop, trailing, condition };
};

/** Settings of a range that follows the price. It moves once the price is this far above it, as a fraction. */
const moving = (movingTrailingUpParam: string) => ({
  movingIndicatorType: 'sma',
  movingIndicatorInterval: '1m',
  movingIndicatorParam: '60',
  movingTrailingUpParam,
});
const slippage = (bot: ExchangeOrder, share: string) =>
  changeSlippage(
    bot,
    ['BTC', 'ETH'].map((base) => ({ base, slippage: share })),
  );
const purchaseOf = (bot: ExchangeOrder) => {
  const [[base, purchase] = []] = changeablePurchasesOf(bot);
  if (!base || !purchase) throw new Error('This bot buys nothing');
  return { base, purchase };
};
/** Changes a part of the bot's recurring purchase. */
const purchase = (bot: ExchangeOrder, part: object) => {
  const { base, purchase: set } = purchaseOf(bot);
  return changePurchase(bot, base, set, { ...set, ...part });
};

/** Changes of settings. `undefined`: there is no form, or only the name is replaced. */
const settings: TrialsOf<BotSettingKind> = {
  autoReinvest: trial({
    bot: created('spotGrid'),
    values: (bot) => ({ ...gridStopsOf(bot), isOn: bot.exchangeGridV5Order?.profitAutoReinvest }),
    confirm: (bot) => changeAutoReinvest(bot, true),
    chosen: { isOn: true },
    untouched: { 'the stop-loss': (bot) => gridStop(bot, 'stop-loss', '20000') },
  }),
  autoSettlement: trial({
    bot: async () => {
      const bot = await existing('cm_fsa')();
      if (isAutoSettled(bot)) await changeFSAAutoSettleFlag(bot, false);
      return latest(bot);
    },
    values: (bot) => ({ isOn: isAutoSettled(bot) }),
    confirm: (bot) => changeFSAAutoSettleFlag(bot, true),
    chosen: { isOn: true },
    untouched: { 'the switch': (bot) => changeFSAAutoSettleFlag(bot, true) },
  }),
  coinsAfterStop: trial({
    bot: created('spotGrid', { loss_stop: '20000', close_sell_model_loss_stop: 'TO_QUOTE' }),
    values: (bot) => ({ ...coinsAfterStopOf(bot) }),
    confirm: (bot) => changeCoinsAfterStop(bot, { stopLoss: 'NOT_SELL' }),
    chosen: { stopLoss: 'NOT_SELL' },
    untouched: {
      'the coins after the take-profit': (bot) => changeCoinsAfterStop(bot, { takeProfit: 'NOT_SELL' }),
    },
  }),
  condition: trial({
    bot: created('spotGrid', { condition: '20000' }),
    values: gridStopsOf,
    confirm: (bot) => gridStop(bot, 'condition', '21000'),
    chosen: { condition: 21_000 },
    reliedOn: { 'the trigger price': (bot) => gridStop(bot, 'condition', '22000') },
  }),
  feeRate: trial({
    bot: created('spotGrid'),
    values: (bot) => ({ rate: Number(feeRateOf(bot)) }),
    // The rate is entered in percent.
    confirm: (bot) => setFeeRate(bot, '0.1'),
    chosen: { rate: 0.001 },
    untouched: { 'the rate': (bot) => setFeeRate(bot, '0.2') },
  }),
  giveUp: undefined,
  interrupt: undefined,
  leftovers: undefined,
  note: trial({
    bot: created('spotGrid'),
    values: (bot) => ({ note: noteOf(bot) }),
    confirm: (bot) => writeNote(bot, noteOf(bot), 'Sell in spring'),
    chosen: { note: 'Sell in spring' },
    reliedOn: { 'the note': (bot) => writeNote(bot, noteOf(bot), 'Keep') },
  }),
  pause: trial({
    bot: created('spotGrid'),
    values: (bot) => ({ ...gridStopsOf(bot), isPaused: isPaused(bot) }),
    confirm: pauseSpotGrid,
    chosen: { isPaused: true },
    untouched: { 'the stop-loss': (bot) => gridStop(bot, 'stop-loss', '20000') },
  }),
  priceRange: trial({
    bot: created('martingale'),
    values: (bot) => priceRangeOf(bot, 'BTC'),
    confirm: (bot) => changePriceRange(bot, 'BTC', { ...priceRangeOf(bot, 'BTC'), top: '900000' }),
    chosen: { top: '900000' },
    reliedOn: {
      'the highest price': (bot) =>
        changePriceRange(bot, 'BTC', { ...priceRangeOf(bot, 'BTC'), top: '800000' }),
      'the lowest price': (bot) =>
        changePriceRange(bot, 'BTC', { ...priceRangeOf(bot, 'BTC'), bottom: '20000' }),
    },
  }),
  purchase: trial({
    bot: async () => {
      const bot = await existing('enhanced_aip')();
      await purchase(bot, { amount: '50', priceLimit: '' });
      return latest(bot);
    },
    values: (bot) => purchaseOf(bot).purchase,
    confirm: (bot) => purchase(bot, { amount: '70' }),
    chosen: { amount: '70' },
    untouched: {
      'the amount': (bot) => purchase(bot, { amount: '60' }),
      'the interval': (bot) =>
        purchase(bot, { interval: purchaseOf(bot).purchase.interval === '3600' ? '86400' : '3600' }),
      'the highest price': (bot) => purchase(bot, { priceLimit: '90000' }),
    },
  }),
  quicken: undefined,
  recover: undefined,
  rename: undefined,
  sellNow: undefined,
  signal: trial({
    bot: async () => {
      const bot = await existing('futures_martingale')();
      await changeRoundSignal(bot, startAfterDelay('60'));
      return latest(bot);
    },
    values: (bot) => ({ time: Number(roundSignalOf(bot).signal_param.time) }),
    confirm: (bot) => changeRoundSignal(bot, startAfterDelay('90')),
    chosen: { time: 90 },
    reliedOn: { 'the pause': (bot) => changeRoundSignal(bot, startAfterDelay('120')) },
  }),
  slippage: trial({
    bot: created('basket'),
    values: ({ exchangeSROrder }) => ({ slippage: exchangeSROrder?.coins[0]?.slippage }),
    confirm: (bot) => slippage(bot, '0.01'),
    chosen: { slippage: 0.01 },
    reliedOn: { 'the slippage': (bot) => slippage(bot, '0.02') },
  }),
  'stop-loss': trial({
    bot: created('spotGrid'),
    values: gridStopsOf,
    confirm: (bot) => gridStop(bot, 'stop-loss', '20000'),
    chosen: { stop: 20_000 },
    reliedOn: { 'the stop-loss': (bot) => gridStop(bot, 'stop-loss', '21000') },
    untouched: { 'the take-profit': (bot) => gridStop(bot, 'stop-profit', '900000') },
  }),
  'stop-profit': trial({
    bot: async () => {
      const bot = await created('spotGrid')();
      await gridStop(bot, 'stop-profit', '700000');
      return latest(bot);
    },
    values: (bot) => ({ ...gridStopsOf(bot), delay: Number(botData(bot).profit_stop_delay ?? 0) }),
    confirm: (bot) => gridStop(bot, 'stop-profit', '900000'),
    chosen: { trailing: 900_000, delay: 0 },
    reliedOn: {
      'the take-profit': (bot) => gridStop(bot, 'stop-profit', '800000'),
      'the delay': (bot) => gridStop(bot, 'stop-profit', '700000', '60'),
    },
    untouched: { 'the stop-loss': (bot) => gridStop(bot, 'stop-loss', '20000') },
  }),
  'takeProfit/other unit': trial({
    bot: async () => {
      const bot = await existing('futures_martingale')();
      // An empty text removes the take-profit.
      await changePercentStop(bot, 'takeProfit', '', noError);
      return latest(bot);
    },
    values: (bot) => ({ stop: Number(botData(bot).profit_stop), unit: botData(bot).profit_stop_type }),
    confirm: (bot) => changePercentStop(bot, 'takeProfit', '80', noError),
    chosen: { stop: 0.8, unit: 'profit_ratio' },
    reliedOn: {
      'a price, which the form does not show': ({ id, orderType }) =>
        firstValueFrom(
          changeOrderTriggerPrices({
            orderId: id,
            orderType,
            priceType: 'stop-profit',
            triggerPrices: '900000',
            stopType: 'price',
          }),
        ),
    },
  }),
  stopLoss: trial({
    bot: created('martingale'),
    values: (bot) => ({ ...percentStopsOf(bot) }),
    confirm: (bot) => changePercentStop(bot, 'stopLoss', '-50', noError),
    chosen: { stopLoss: '-50' },
    reliedOn: { 'the stop-loss': (bot) => changePercentStop(bot, 'stopLoss', '-40', noError) },
    untouched: { 'the take-profit': (bot) => changePercentStop(bot, 'takeProfit', '80', noError) },
  }),
  takeProfit: trial({
    bot: async () => {
      const bot = await existing('copy_bot')();
      // An empty text removes the take-profit.
      await changeCopyStop(bot, 'takeProfit', '', noError);
      return latest(bot);
    },
    values: (bot) => ({ ...copyStopsOf(bot) }),
    confirm: (bot) => changeCopyStop(bot, 'takeProfit', '900000', noError),
    chosen: { takeProfit: '900000' },
    reliedOn: { 'the take-profit': (bot) => changeCopyStop(bot, 'takeProfit', '800000', noError) },
  }),
  trailing: trial({
    bot: async () => {
      const bot = await created('spotGrid')();
      await changeTrailing(bot, moving('0.03'));
      return latest(bot);
    },
    values: (bot) => ({
      share: gridSinceV3(bot)?.movingTrailingUpParam,
      interval: gridSinceV3(bot)?.movingIndicatorInterval,
    }),
    confirm: (bot) => changeTrailing(bot, moving('0.01')),
    chosen: { share: 0.01, interval: '1m' },
    reliedOn: {
      'the distance': (bot) => changeTrailing(bot, moving('0.02')),
      'the candles': (bot) => changeTrailing(bot, { ...moving('0.03'), movingIndicatorInterval: '5m' }),
    },
  }),
  // Adds strategies to those that the copy has by then.
  strategies: undefined,
  unrealizedStopLoss: trial({
    bot: created('martingale'),
    values: (bot) => ({ ...percentStopsOf(bot) }),
    confirm: (bot) => changePercentStop(bot, 'unrealizedStopLoss', '-50', noError),
    // Setting one kind of stop-loss removes the other.
    chosen: { stopLoss: '', unrealizedStopLoss: '-50' },
    reliedOn: { 'the other stop-loss': (bot) => changePercentStop(bot, 'stopLoss', '-40', noError) },
  }),
};

const rule = (rebalance_param: string) => ({
  rebalance_enabled: true,
  rebalance_trigger_type: 'threshold',
  rebalance_param,
});

/** The outcome if the user closes a form without confirming. */
const notConfirmed: ChangeOutcome = { status: 'stopped', done: 0 };

const readCardFields = async () => {
  const { bot_config_future_grid } = await firstValueFrom(
    getBotCustomizationsConfigAPI({ hm_order_type: 'future_grid_v4' }),
  );
  return { ...defaultConfig, ...bot_config_future_grid };
};

const cardFields: StartTrial = async () => {
  return {
    open: async () => {
      const { result } = renderHook(() => useFGOrderConfig());
      await waitFor(() => expect(result.current.isKnown).toBe(true));
      const { config, updateConfig } = result.current;
      return () => updateConfig({ ...config, note: false });
    },
    read: readCardFields,
    expected: (before) => ({ ...before, note: false }),
    reliedOn: {
      'another field': async () => {
        const fields = await readCardFields();
        return firstValueFrom(setBotCustomizationsConfigAPI({ ...fields, avgPrice: !fields.avgPrice }));
      },
    },
  };
};

const offer: StartTrial = async () => {
  const bot = await created('spotGrid')();
  const read = () => queries.fetch({ ...copyOfferQuery(bot), staleTime: 0 });
  const change = async (part: Partial<CopyOffer>) => {
    const { share, isHidden, canCopyAfterClose, ...seen } = await read();
    return () =>
      publish(
        bot,
        { share, isHidden, canCopyAfterClose, ...part },
        { ...seen, share, isHidden, canCopyAfterClose },
      );
  };
  return {
    open: () => change({ share: '10' }),
    read,
    expected: (before) => ({ ...before, share: '10' }),
    reliedOn: {
      'the share': async () => (await change({ share: '20' }))(),
      'whether settings are hidden': async () => (await change({ isHidden: true }))(),
    },
  };
};

/** Creates three bots, and a group with the first two. */
const startGroup = async () => {
  const bots = [await created('spotGrid')(), await created('spotGrid')(), await created('spotGrid')()];
  const entries = bots.map(({ id, orderType }) => ({ hm_order_id: id, hm_order_type: orderType }));
  await saveGroup({ name: 'One', order_list: entries.slice(0, 2) });
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['order_group'] }),
  );
  const started = orders.find(({ exchangeGroupOrder }) => exchangeGroupOrder?.name === 'One');
  if (!started) throw new Error('There is no group');
  onTestFinished(async () => void (await dissolveGroup(started)));
  return {
    bots,
    entries,
    started,
    /** Changes the group so that it contains the first bots. */
    regroup: async (count: number) =>
      saveGroup({ name: 'One', order_list: entries.slice(0, count) }, await latest(started)),
  };
};

const group: StartTrial = async () => {
  const { entries, started, regroup } = await startGroup();
  const contentOf = ({ exchangeGroupOrder: content }: ExchangeOrder) => ({
    name: content?.name ?? '',
    order_list: entries.filter(({ hm_order_id: id }) =>
      content?.group_sub_order_types.some(({ hm_order_id }) => hm_order_id === id),
    ),
  });
  return {
    open: async () => {
      const displayedBot = await latest(started);
      return () => saveGroup({ ...contentOf(displayedBot), name: 'Chosen' }, displayedBot);
    },
    read: async () => contentOf(await latest(started)),
    expected: (before) => ({ ...before, name: 'Chosen' }),
    reliedOn: {
      'the bots': () => regroup(3),
      'the name': async () => {
        const displayedBot = await latest(started);
        return saveGroup({ ...contentOf(displayedBot), name: 'Other' }, displayedBot);
      },
    },
  };
};

const closedGroup: StartTrial = async () => {
  const { bots, started, regroup } = await startGroup();
  /** Numbers of running bots. Closing a group closes all bots in it. */
  const read = async () => {
    const { exchangeGroupOrder: content } = await latest(started);
    const running = (await Promise.all(bots.map(latest))).filter(({ isRunning }) => isRunning);
    const members = running.filter(({ id }) =>
      content?.group_sub_order_types.some(({ hm_order_id }) => hm_order_id === id),
    );
    return { inGroup: members.length, outside: running.length - members.length };
  };
  return {
    open: async () => {
      const displayedBot = await latest(started);
      return () => cancelSingleOrder(displayedBot, { onOutcome: noop });
    },
    read,
    expected: (before) => ({ ...before, inGroup: 0 }),
    reliedOn: { 'an added bot': () => regroup(3) },
    untouched: { 'a removed bot': () => regroup(1) },
  };
};

/** A hedge without its short side. The user enters that side when asked, and confirms it. */
const extendableHedge = () => {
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
  return created('halfHedge')();
};

const closedHedge = trial({
  bot: extendableHedge,
  values: ({ exchangeGridV4FuturesHedgeGridOrder: hedge }) => ({
    running: [hedge?.long, hedge?.short].filter((grid) => grid?.isRunning).length,
  }),
  confirm: (bot) => cancelSingleOrder(bot, { onOutcome: noop }),
  chosen: { running: 0 },
  reliedOn: { 'an added grid': (bot) => appendLeg(bot, 'short') },
});

/** `undefined`: the change relies on no displayed values. */
export const botTrials: AreaTrials<'bot'> = {
  'bot.append': trial({
    bot: extendableHedge,
    values: ({ exchangeGridV4FuturesHedgeGridOrder: hedge }) => ({
      margin: hedge?.extra_margin,
      invested: hedge?.short?.quote_investment,
    }),
    confirm: async (bot) => (await appendLeg(bot, 'short')) ?? notConfirmed,
    chosen: { invested: 250 },
    reliedOn: {
      'the margin': (bot) => transferMargin(bot, { direction: 'in', amount: '50' }, undefined, noop),
    },
  }),
  'bot.basket': trial({
    bot: created('basket'),
    values: ({ exchangeSROrder }) => ({ rule: exchangeSROrder?.rebalanceParam }),
    confirm: (bot) => changeBasket(bot, { rule: rule('0.03') }),
    chosen: { rule: '0.03' },
    reliedOn: { 'the rule': (bot) => changeBasket(bot, { rule: rule('0.05') }) },
  }),
  'bot.cardFields': cardFields,
  'bot.change': changes,
  'bot.close': { group: closedGroup, hedge: closedHedge },
  'bot.create': undefined,
  'bot.dissolveGroup': undefined,
  'bot.extract': undefined,
  'bot.riskPlan': undefined,
  'bot.group': group,
  'bot.moderate': undefined,
  'bot.publish': offer,
  'bot.report': undefined,
  'bot.say': undefined,
  'bot.set': settings,
};
