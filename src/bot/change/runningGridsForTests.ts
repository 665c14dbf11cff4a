import { firstValueFrom, type Observable, of } from 'rxjs';
import { beforeEach } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { createOrder } from '@/bot/create/createOrder';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import { queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { type Data, toRecordList } from '@/network/answer/fields';
import { hosts, sendQuery } from '@/network/request/requests';
import { cancelSingleOrder } from './close/closeRequest';
import { transferMargin } from './money/margin';
import { commitReinvestment } from './money/reinvest';
import { withdrawProfit } from './money/withdrawProfit';
import { reducePosition } from './position/reduce';
import { changeStop } from './stops/futuresGridStops';

/**
 * Starts a sandbox server for the tests of a file, which share its demo account. `simulate` changes the server: its clock and
 * prices, or how the next requests fail.
 */
export const gridExchangeForTests = () => {
  const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
  beforeEach(mockTickerService);
  const movePrice = async (factor: number) => {
    await simulate('price', { coin: 'BTC', factor });
    await simulate('clock', { shift: 2000 });
  };
  return {
    simulate,
    movePrice,
    /** Moves the price up and down until the grid has a profit. */
    trade: async () => {
      for (const factor of [1.03, 0.97, 1.03, 0.98, 1.03]) await movePrice(factor);
    },
  };
};

const pair = { base: 'BTC.PERP', quote: 'USDT' };
export const coinMarginedPair = { base: 'USDT.PERP', quote: 'BTC' };

/** Publishes a price to the app, but not to the sandbox. `WireTicker` explains the field names. */
export const setPrice = (price: number, { base: b, quote: q } = pair) =>
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p: price, u: price, c: 0 }]);

/** Loads the latest record of a bot. */
export const read = async ({ id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>) =>
  (await firstValueFrom(queryGridOrderBasicByIdWithRestApi(id, orderType))).gridOrder;

export const gridOf = (bot: ExchangeOrder) => {
  if (!bot.exchangeGridV4FuturesOrder) throw new Error('This is no futures grid');
  return bot.exchangeGridV4FuturesOrder;
};

/** Starts a futures grid with 1000 USDT and a leverage of 3, and publishes its price to the app. */
export const openGrid = async (more: Data = {}, coins = pair) => {
  const url = `${hosts().tradingBotApiHost}/future_grid_v4/ai_strategy/`;
  const [strategy] = toRecordList(await firstValueFrom(sendQuery(url, coins)));
  const { low, high } = toRecordList(strategy?.options)[0] ?? {};
  const gridProParam = {
    type: 'future_grid_v4',
    ...coins,
    bottom: low,
    top: String(Number(high) * 1.3),
    row: 20,
    grid_type: 'geometric',
    trend: 'long',
    leverage: '3',
    quote_investment: '1000',
    ...more,
  };
  const { orderId = '' } = await firstValueFrom(createOrder({ gridProParam }));
  const bot = await read({ id: orderId, orderType: 'future_grid_v4' });
  // Grids that wait for their trigger price have no `initPrice` yet.
  const price = bot.exchangeGridV4FuturesOrder?.initPrice || (Number(low) + Number(high)) / 2;
  setPrice(price, coins);
  return bot;
};

// The app's changes, without messages about their outcome.

export const accepted = { status: 'accepted' };
export const ignoreOutcome = () => {};

/** Closes a bot, which returns its investment to the account. */
export const closeGrid = (bot: ExchangeOrder) => cancelSingleOrder(bot, { onOutcome: ignoreOutcome });

const findNoProblem = () => undefined;
export const setStop = (bot: ExchangeOrder, name: StopName, stop: Parameters<typeof changeStop>[2]) =>
  changeStop(bot, name, stop, findNoProblem, ignoreOutcome);

/** `onAccepted`: called when the server has accepted the transfer, before its result is known. */
export const moveMargin = (
  bot: ExchangeOrder,
  transfer: Parameters<typeof transferMargin>[1],
  onAccepted?: () => void,
) => transferMargin(bot, transfer, onAccepted, ignoreOutcome);

export const withdraw = (bot: ExchangeOrder, amount: string) =>
  withdrawProfit(bot, amount, undefined, ignoreOutcome);

/** `canRemoveStop`: the user agrees to remove a stop-loss that would close the grid. */
export const reinvest = (bot: ExchangeOrder, { canRemoveStop }: { canRemoveStop: boolean }) =>
  commitReinvestment(bot, canRemoveStop, ignoreOutcome);

/** `askLoss` is called if nothing would be paid out. By default, the user confirms that. */
export const reduce = (
  bot: ExchangeOrder,
  reduction: Parameters<typeof reducePosition>[1],
  {
    askLoss = () => of(true),
    ...risks
  }: { askLoss?: () => Observable<boolean> } & Parameters<typeof reducePosition>[4] = {},
) => reducePosition(bot, reduction, askLoss, ignoreOutcome, risks);
