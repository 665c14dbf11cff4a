import { firstValueFrom, NEVER } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { calculatePositionAt } from '@/futures/account/calculatePositionAt';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { setPositionMode } from '@/futures/account/positionMode';
import {
  setSymbolMarginType,
  symbolSettingsOf,
  updateFutureLeverageV2,
} from '@/futures/account/symbolSettings';
import { feeRateQuery } from '@/futures/pair/feeRates';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { queryFutures } from '@/futures/requests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import type { CustomOrderSide, FutureMarginType, OrderPositionMode } from '@/order/terms';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { calculateForm, type TypedOrder } from './manual/calculateForm';
import { createFutureOrder } from './manual/createFutureOrder';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const btc = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
const coinMargined = pairForTests('USDT.PERP/BTC', {
  amount: 0,
  precisionCost: 8,
  options: { futuresMode: GridFuturesMode.coin_m },
});

const account = async () => toCustomAsset(await firstValueFrom(queryFutures('/account')));
const markPriceOf = async (symbol: string) => {
  const [index] = await fetchFuturesListForTests('/indexes', undefined, { symbols: symbol });
  return toNumberOrNaN(index?.mark_price);
};
/** Multiplies the price of BTC in dollars. It applies from the next second on, so call `later` afterwards. */
const step = (factor: number) => sandbox.simulate('price', { coin: 'BTC', factor });
/** Advances the exchange's clock by milliseconds. */
const later = (shift: number) => sandbox.simulate('clock', { shift });

const fill = async (input: TypedOrder) => {
  const { symbol } = input.symbol;
  const price = await markPriceOf(symbol);
  const prices = { curPrice: price, markPrice: price };
  return calculateForm(input, prices, {
    asset: await account(),
    settings: await queries.fetch(symbolSettingsOf(symbol)),
    tiers: await queries.fetch(leverageTiersOf(symbol)),
    fee: await queries.fetch(feeRateQuery(symbol)),
  });
};
/** The orders of this test need neither a verification nor a confirmation of their price. */
const noPrompts = {
  askUserToVerify: () => NEVER,
  confirmPrice: () => ({ about: 'price', ask: () => NEVER }),
  onOutcome: () => {},
};

/** Difference between two values in per mille. */
const difference = (calculated: unknown, fromServer: unknown) =>
  Number(fromServer) === 0
    ? Math.abs(Number(calculated))
    : Math.abs(Number(calculated) / Number(fromServer) - 1) * 1000;

const cases = (['BUYSELL', 'OPENCLOSE'] as const).flatMap((mode) =>
  (['CROSS', 'ISOLATED'] as const).flatMap((margin) =>
    [btc, coinMargined].map((pair) => [mode, margin, pair.symbol, pair] as const),
  ),
);

/** Prepares the account for a case, and returns functions to trade in it. */
const prepareAccount = async (mode: OrderPositionMode, margin: FutureMarginType, pair: typeof btc) => {
  const { symbol } = pair;
  const isCoin = pair === coinMargined;
  if (isCoin)
    await firstValueFrom(
      // Moves the margin from the spot account ("bot") to the futures account ("trader"), which only has USDT at the start.
      AssetAPILib.transfer(
        { from_account_type: 'bot', target_account_type: 'trader', coin: 'BTC', amount: '0.004' },
        // Id of the transfer.
        '1'.repeat(32),
      ),
    );
  // The empty callbacks replace the messages to the user.
  expect(await setPositionMode(mode, () => {})).toMatchObject({ status: 'accepted' });
  expect(await setSymbolMarginType({ symbol, mode: margin }, () => {})).toMatchObject({ status: 'accepted' });
  expect(await updateFutureLeverageV2({ symbol, leverage: 20 }, () => {})).toMatchObject({ reply: 20 });

  /** Quantity in the base coin, which is the dollar for coin-margined pairs. */
  const unit = isCoin ? 1000 : 0.125;
  const findPosition = async (side: 'LONG' | 'SHORT') =>
    (await account()).positions.find(({ position_side }) => position_side === side);
  /** Places a market order, and compares the calculated fee and liquidation price with those of the exchange. */
  const trade = async (side: CustomOrderSide, units: number, { reduceOnly = false } = {}) => {
    const { form, figures } = await fill({
      symbol: pair,
      orderType: 'MARKET',
      side,
      reduceOnly,
      amount: String(units * unit),
      investSide: 'base',
    });
    const outcome = await createFutureOrder(form, noPrompts);
    if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
    const { id } = outcome.reply;
    const orders = await fetchFuturesListForTests('/orders/history', 'orders');
    const fee = toNumberOrNaN(toRecordOrEmpty(orders.find((order) => order.id === id)?.fee).cost);
    expect(difference(figures?.fee, fee)).toBeLessThan(2);
    const [ownSide, oppositeSide] =
      side === 'BUY' ? (['LONG', 'SHORT'] as const) : (['SHORT', 'LONG'] as const);
    const position = await findPosition(reduceOnly ? oppositeSide : ownSide);
    expect(difference(figures?.liquidationPrice, position?.maint_price ?? 0)).toBeLessThan(1);
    return { figures, position };
  };
  return { unit, findPosition, trade };
};

test.each<readonly [OrderPositionMode, FutureMarginType, string, typeof btc]>(cases)(
  '%s, %s, %s: the values in the form match those of the exchange',
  async (mode, margin, symbol, pair) => {
    const { unit, findPosition, trade } = await prepareAccount(mode, margin, pair);
    const opened = await trade('BUY', 1);
    expect(difference(opened.figures?.margin, opened.position?.initialMargin)).toBeLessThan(2);
    // Increases the long position to 2 units.
    await trade('BUY', 1);
    await step(1.02);
    await later(2000);
    const [markPrice, gaining] = await Promise.all([markPriceOf(symbol), findPosition('LONG')]);
    const calculatedProfit = gaining && calculatePositionAt(gaining, markPrice);
    // 20‰, as the profit is 2% of the value: if the price changes between the two requests, the profit changes 50 times as much.
    expect(difference(calculatedProfit?.unrealizedPnl, gaining?.unrealizedPnl)).toBeLessThan(20);
    expect(difference(calculatedProfit?.unrealizedPnlRate, gaining?.unrealizedPnlRate)).toBeLessThan(20);

    await trade('SELL', 0.5, { reduceOnly: true });
    expect(await findPosition('LONG')).toMatchObject({ positionQuantity: String(1.5 * unit) });

    const isOneWayMode = mode === 'BUYSELL';
    // In one-way mode, the first 1.5 units close the long position. In hedge mode, it stays open.
    await trade('SELL', isOneWayMode ? 3 : 1.5);
    expect(await findPosition('SHORT')).toMatchObject({ positionQuantity: String(-1.5 * unit) });

    // Closes the long position, then the short one.
    if (!isOneWayMode) await trade('SELL', 1.5, { reduceOnly: true });
    await trade('BUY', 1.5, { reduceOnly: true });
    expect((await account()).positions).toEqual([]);
  },
);

test.each<readonly [OrderPositionMode, FutureMarginType, string, typeof btc]>(cases)(
  '%s, %s, %s: the exchange liquidates a position at its liquidation price',
  async (mode, margin, symbol, pair) => {
    const { trade } = await prepareAccount(mode, margin, pair);
    const { position } = await trade('BUY', 2);
    // The price first moves close to the liquidation price, then beyond it. Prices of coin-margined pairs are those of the dollar
    // in BTC, which fall when BTC rises.
    const isCoin = pair === coinMargined;
    const factor = Number(position?.maint_price) / (await markPriceOf(symbol));
    await step(isCoin ? 1 / (factor * 1.002) : factor * 1.002);
    await later(2000);
    expect((await account()).positions).toHaveLength(1);
    await step(isCoin ? 1.005 : 0.995);
    await later(2000);
    expect((await account()).positions).toEqual([]);
    expect(await fetchFuturesListForTests('/positions/history', 'positions', { limit: 1 })).toMatchObject([
      // The position was liquidated.
      { isTakeover: true },
    ]);
  },
);
