import { firstValueFrom, map, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { notifyUserChange } from '@/network/user/userChange';
import * as slippage from '@/order/submit/checkSlippage';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { spotRowsOf } from '@/wallet/balances/spotRows';
import { demoUserId } from '../../../sandbox/core/demoAccount';
import { signedIn } from '../../../sandbox/core/signedIn';
import { houseAccount } from '../../../sandbox/exchange/ledger';
import { money } from '../../../sandbox/exchange/money';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { coinsToSell, saleProblemOf, saleValueOf } from './coinsToSell';
import { type SaleResult, sellCoins } from './sellCoins';

/** Pairs whose amounts have 4 decimals. */
const mapOf = (...symbols: string[]) =>
  new Map(symbols.map((symbol) => [symbol, pairForTests(symbol, { amount: 4 })]));

// Users who move to the edition for the United States sell the coins that it doesn't support.
test('groups unsupported coins by value, without empty balances', () => {
  const row = (coin: string, free: string) => ({ coin, free, assets: free });
  const list = [
    ['USDT', '5000'],
    ['AAA', '500'],
    ['BBB', '499.99'],
    ['CCC', '10'],
    ['DDD', '9.99'],
    ['EEE', '0'],
    ['BTC', '3'],
    ['NOPRICE', '7'],
  ].map(([coin = '', free = '']) => row(coin, free));
  const prices = Object.fromEntries(
    list.filter(({ coin }) => coin !== 'NOPRICE').map(({ coin }) => [coin, { price_in_usd: '1' }]),
  );
  const snapshot = { prices, bot_account: { detail: [{ type: 'spot' as const, list }] } };
  // "BTC/USDT" is the only supported pair, so neither of its coins must be sold. At a price of 1, values equal amounts. The
  // groups are: from 500 dollars, from 10 dollars, and the rest.
  const valueGroups = coinsToSell(snapshot, ['BTC/USDT']);
  expect(valueGroups.map((coins) => coins.map(({ coin }) => coin))).toEqual([
    ['AAA'],
    ['BBB', 'CCC'],
    ['DDD', 'NOPRICE'],
  ]);
  // Coins without a price can't be sold, as the user can't judge the offer.
  expect(saleProblemOf(valueGroups[2][1]!, mapOf('NOPRICE/USDT'), prices)).toBe('noPrice');
});

test('counts only the amount that the pair can trade', () => {
  const pairs = new Map([['AAA/USDT', pairForTests('AAA/USDT', { amount: 0 })]]);
  // 2 of 2.5 coins at 4 dollars each.
  expect(saleValueOf({ coin: 'AAA', available: '2.5', worth: '10' }, pairs).toFixed()).toBe('8');
});

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const balances = async () => {
  const rows = spotRowsOf(await firstValueFrom(AssetAPILib.getBalancesFull('en')));
  return (coin: string) => new SafeDecimal(rows?.find((row) => row.coin === coin)?.free ?? 0);
};
/** The user's sales on a pair that have ended. */
const salesOf = (base: string, quote: string) =>
  firstValueFrom(
    _convertOrderObservable({ base, quote }, false).pipe(
      map((orders) => orders.filter(({ exchangeCustomOrder: order }) => order?.side === 'sell')),
    ),
  );
/** Sells coins on the pairs in `symbols`, with the user's confirmation and without a notice. Returns the result of each sale. */
const sell = async (coins: [coin: string, amount: string][], symbols: string[]) => {
  // With a displayed value of 0, any price is acceptable.
  const sales = coins.map(([coin, amount]) => ({ coin, amount, worth: '0' }));
  const outcome = await sellCoins(sales, mapOf(...symbols), of(true), () => {});
  return outcome.status === 'accepted' ? outcome.reply : [];
};

test('sells a coin without a USDT pair through another coin, and leaves only what is below the minimum order', async () => {
  const before = await balances();
  const soldBefore = (await salesOf('BTC', 'USDT')).length;
  // The response to the first order is lost.
  sandbox.faults.add({ path: '/velkorSpotApiHost/order/', kind: 'lostResponse', times: 1 });
  const [sale] = await sell([['XRP', '1500']], ['XRP/BTC', 'BTC/USDT']);
  expect(sale).toMatchObject({ coin: 'XRP', saleOutcome: { status: 'accepted', reply: 'all' } });

  const [first, ...others] = await salesOf('XRP', 'BTC');
  expect(others).toEqual([]);
  const { filled_value = 0, fee = 0 } = first?.exchangeCustomOrder ?? {};
  const received = new SafeDecimal(filled_value).minus(fee);
  const sold = await salesOf('BTC', 'USDT');
  expect(sold).toHaveLength(soldBefore + 1);
  // The received BTC, rounded down to the pair's 4 decimals.
  expect(sold[0]?.exchangeCustomOrder?.amount).toBe(received.toDecimalPlaces(4, 1).toNumber());
  const after = await balances();
  expect(after('XRP').toNumber()).toBe(0);
  expect(after('BTC').minus(before('BTC')).toNumber()).toBeLessThan(0.0001);
  expect(after('USDT').greaterThan(before('USDT'))).toBe(true);
});

const rejectionIn = ({ saleOutcome }: SaleResult) =>
  saleOutcome.status === 'rejected' ? saleOutcome.error : saleOutcome.status;

test("continues after a coin that can't be sold, and reports the reason for each", async () => {
  const results = await sell(
    [
      // None of the pairs below contains it.
      ['SOL', '1'],
      // Worth less than the minimum order of 5 dollars.
      ['LINK', '0.35'],
      ['XRP', '100'],
    ],
    ['LINK/ETH', 'XRP/USDT'],
  );
  expect(results.map(rejectionIn)).toMatchObject([
    { code: -1, message: 'SOL not support trade' },
    // LINK: any error.
    {},
    'accepted',
  ]);

  // XRP can be sold for ETH, but no pair sells the received ETH.
  const [onlySale] = await sell([['XRP', '1000']], ['XRP/ETH']);
  expect(onlySale && rejectionIn(onlySale)).toEqual({
    code: -3,
    message: 'not found changed symbol: ETH/USDT',
  });
  // The first of the two orders was filled.
  expect(onlySale?.saleOutcome).toMatchObject({ done: 1 });
});

test('reports a sale that the order book could only fill partly', async () => {
  const amount = 300_000;
  const { ledger } = sandbox.exchange();
  ledger.move(houseAccount, `${demoUserId}/spot`, 'ADA', money(amount), 'deposit');
  const warning = { about: 'slippage', ask: () => of(true) };
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValueOnce(of(warning));
  const [sale] = await sell([['ADA', String(amount)]], ['ADA/USDT']);
  expect(sale).toMatchObject({ saleOutcome: { status: 'accepted', reply: 'part' } });
  expect((await balances())('ADA').toNumber()).toBeGreaterThan(0);
});

test('keeps a coin if the user declines to sell it at a much worse price', async () => {
  const before = await balances();
  const warning = { about: 'slippage', ask: () => of(false) };
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(warning));
  const [sale] = await sell([['XRP', '100']], ['XRP/USDT']);
  expect(sale?.saleOutcome.status).toBe('stopped');
  expect((await balances())('XRP')).toEqual(before('XRP'));
});

test('stops selling when another user signs in', async () => {
  const before = await balances();
  const soldBefore = (await salesOf('XRP', 'USDT')).length;
  const releaseResponse = holdResponse('/velkorSpotApiHost/order/');
  const selling = sell(
    [
      ['XRP', '100'],
      ['SOL', '1'],
    ],
    ['XRP/USDT', 'SOL/USDT'],
  );
  await expect.poll(async () => (await salesOf('XRP', 'USDT')).length).toBe(soldBefore + 1);
  notifyUserChange();
  releaseResponse();
  await selling;
  const after = await balances();
  expect(after('SOL')).toEqual(before('SOL'));
});
