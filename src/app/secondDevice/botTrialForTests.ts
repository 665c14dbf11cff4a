import { firstValueFrom } from 'rxjs';
import { onTestFinished } from 'vitest';
import { changeablePurchasesOf, changePurchase } from '@/bot/change/adjust/recurringPlan';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { readBot } from '@/bot/change/readBot';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import type { Data } from '@/network/answer/fields';
import type { Sandbox, StartTrial, Trial } from './trialsForTests';

// Tools for trials with bots. In a trial, a user opens a form, then another device changes the same bot, and then the user
// confirms. Changes in `outdatedBy` must stop the request, as the user relied on the old value. Those in `keeps` must survive it.
//
// Prices such as 20,000 and 900,000 are too far away to be reached.

export const noop = () => {};
/** Validation of a stop before it is sent, which finds no problem. */
export const noError = () => undefined;

type Pair = { base: string; quote: string };
const spot: Pair = { base: 'BTC', quote: 'USDT' };
const perpetual: Pair = { base: 'BTC.PERP', quote: 'USDT' };

/** A bitcoin price relative to the current one. */
export const priceAt = async (factor: number, { base, quote }: Pair = perpetual) =>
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

export const latest = async ({ id, orderType }: { id: string; orderType: string }) => {
  const bot = await firstValueFrom(readBot({ id, orderType }));
  if (!bot) throw new Error('The bot is gone');
  return bot;
};

/** Creates a bot, which is closed after the test. */
export const createBot = async (name: keyof typeof requests, more?: Data) => {
  const { orderId: id = '', orderType } = await firstValueFrom(createOrder(await requests[name](more)));
  const bot = await latest({ id, orderType });
  onTestFinished(async () => void (await cancelSingleOrder(await latest(bot), { onOutcome: noop })));
  return bot;
};
/** Loads a bot of this type, which the sandbox already has. */
export const findBot = async (type: string) => {
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes: [type] }));
  if (!orders[0]) throw new Error(`No ${type} is running`);
  return latest(orders[0]);
};

/** A change by the other device. */
export type Act = (bot: ExchangeOrder) => Promise<unknown>;
/** All functions receive the latest record of the bot, except `confirm`. */
interface BotTrial<Values extends object> {
  /** Creates or finds the bot. */
  bot: (sandbox: Sandbox) => Promise<ExchangeOrder>;
  /** The settings to compare before and after the trial. */
  values: (bot: ExchangeOrder) => Values | Promise<Values>;
  /** Submits the form, which displayed this record. */
  confirm: (displayedBot: ExchangeOrder) => Promise<ChangeOutcome>;
  /** The values that `confirm` changes. */
  chosen: Partial<Values>;
  outdatedBy?: Record<string, Act>;
  keeps?: Record<string, Act>;
}

export const trial =
  <Values extends object>({ bot: start, ...about }: BotTrial<Values>) =>
  async (sandbox: Sandbox): Promise<Trial> => {
    const bot = await start(sandbox);
    const withLatest = <Result>(changes: Record<string, (bot: ExchangeOrder) => Promise<Result>> = {}) =>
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
      outdatedBy: withLatest(about.outdatedBy),
      keeps: withLatest(about.keeps),
    };
  };

/** Kinds with several trials have variants, such as `pause/cancelled`. */
export type TrialsOf<Kind extends string> = Record<Kind, StartTrial> &
  Partial<Record<`${Kind}/${string}`, StartTrial>>;
export const purchaseOf = (bot: ExchangeOrder) => {
  const [[base, purchase] = []] = changeablePurchasesOf(bot);
  if (!base || !purchase) throw new Error('This bot buys nothing');
  return { base, purchase };
};
/** Changes a part of the bot's recurring purchase. */
export const purchase = (bot: ExchangeOrder, part: object) => {
  const { base, purchase: set } = purchaseOf(bot);
  return changePurchase(bot, base, set, { ...set, ...part });
};
