import { defer, firstValueFrom, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { PricesUnavailableError } from '@/change/requireLivePrice';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { queries } from '@/network/query/queries';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { signedIn } from '../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox';
import { AssetAPILib } from './balances/AssetAPILib';
import { convertCoin } from './conversion/conversion';
import { convertSmallBalances, smallBalances } from './conversion/smallBalances';
import { coinsOf } from './moveToUS/coinsToSell';
import { sellCoins } from './moveToUS/sellCoins';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
  // Turns off the warnings about slippage, which would need another confirmation.
  SetAppPreferences('enableSwapSlippageConfirm', false);
  SetAppPreferences('enableSpotLargeOrderSlippageConfirm', false);
});
afterEach(async () => {
  vi.restoreAllMocks();
  await sandbox.close();
});

const balances = () => firstValueFrom(AssetAPILib.getBalancesFull('en'));
const balanceOf = async (name: string) => coinsOf(await balances()).find(({ coin }) => coin === name);
const ignoreOutcome = () => {};

/** Changes the price, or makes requests for it fail. */
type DisturbPrices = () => Promise<void>;
/** Confirms an operation after a price change. */
const confirmAfter = (disturbPrices: DisturbPrices) => defer(() => disturbPrices().then(() => true));

/** Sells a coin. Calls `disturbPrices` after the user has seen the price, and before the coin is sold. */
type Sell = (disturbPrices: DisturbPrices) => Promise<ChangeOutcome>;
const changes: Record<string, [coin: string, sell: Sell]> = {
  'small balances': [
    'LINK',
    async (disturbPrices) => {
      const rows = await queries.fetch(smallBalances('USDT'));
      const { amount = '', received = '' } = rows.find(({ coin }) => coin === 'LINK') ?? {};
      return convertSmallBalances(
        { coins: ['LINK'], target: 'USDT', amounts: { LINK: amount }, received },
        confirmAfter(disturbPrices),
        ignoreOutcome,
      );
    },
  ],
  'unsupported coins': [
    'XRP',
    async (disturbPrices) => {
      const { available: amount = '', worth = '' } = (await balanceOf('XRP')) ?? {};
      // 4: decimals of the pair's amounts.
      const pairs = new Map([['XRP/USDT', pairForTests('XRP/USDT', { amount: 4 })]]);
      return sellCoins([{ coin: 'XRP', amount, worth }], pairs, confirmAfter(disturbPrices), ignoreOutcome);
    },
  ],
  'the second of two unsupported coins': [
    'XRP',
    async (disturbPrices) => {
      const { available: amount = '', worth = '' } = (await balanceOf('XRP')) ?? {};
      const pairs = new Map(
        ['SOL/USDT', 'XRP/USDT'].map((symbol) => [symbol, pairForTests(symbol, { amount: 4 })]),
      );
      // With a displayed value of 0, any price of SOL is acceptable.
      const sales = [
        { coin: 'SOL', amount: '1', worth: '0' },
        { coin: 'XRP', amount, worth },
      ];
      // The user confirms both sales at once. The price of XRP changes while SOL is being sold.
      const releaseResponse = holdResponse('/velkorSpotApiHost/order/');
      const selling = sellCoins(sales, pairs, of(true), ignoreOutcome);
      await releaseResponse.held;
      await disturbPrices();
      releaseResponse();
      const outcome = await selling;
      const results = outcome.status === 'accepted' ? outcome.reply : [];
      expect(results).toMatchObject([{ saleOutcome: { status: 'accepted' } }, { coin: 'XRP' }]);
      return results[1]!.saleOutcome;
    },
  ],
  'a conversion': [
    'XRP',
    async (disturbPrices) => {
      const price = String(await firstValueFrom(querySymbolTicker('XRP', 'USDT')));
      // Conversions have no confirmation: the price changes after the user has seen it, and before the tap.
      await disturbPrices();
      return convertCoin({ base: 'XRP', quote: 'USDT', side: 'sell', amount: '100', price }, ignoreOutcome);
    },
  ],
};

test.each(
  Object.entries(changes).flatMap(([name, change]) =>
    [0.95, 1.05].map((factor) => [name, factor, change] as const),
  ),
)('%s at %d of the displayed price: is rejected if it brings less', async (_, factor, [coin, sell]) => {
  const before = await balanceOf(coin);
  const outcome = await sell(async () => {
    await sandbox.simulate('price', { coin, factor });
    // The new price applies from the next second on.
    await sandbox.simulate('clock', { shift: 5000 });
  });
  expect(outcome).toMatchObject(
    factor < 1 ? { status: 'rejected', error: new OutdatedError() } : { status: 'accepted' },
  );
  expect((await balanceOf(coin))?.available === before?.available).toBe(factor < 1);
});

/** Endpoint from which each operation reads its current price. */
const priceEndpoints: Record<string, string> = {
  'small balances': '/balanceApiHostV2/convert/small_balances',
  'unsupported coins': '/balanceApiHostV2/balances_full',
  'the second of two unsupported coins': '/balanceApiHostV2/balances_full',
  'a conversion': '/tickerHost/get_tickers_index',
};

test.each(Object.entries(changes))('%s: is rejected without current prices', async (name, [coin, sell]) => {
  const { setInterval } = globalThis;
  // Shortens the timeout of the price request, which RxJS implements with `setInterval`.
  vi.spyOn(globalThis, 'setInterval').mockImplementation((run, time = 0) =>
    setInterval(run, time === 5000 ? 500 : time),
  );
  const before = await balanceOf(coin);
  const outcome = await sell(async () => {
    await sandbox.simulate('faults', { path: priceEndpoints[name], kind: 'timeout' });
  });
  expect(outcome).toMatchObject({ status: 'rejected', error: new PricesUnavailableError() });
  sandbox.faults.clear();
  expect((await balanceOf(coin))?.available).toBe(before?.available);
});
