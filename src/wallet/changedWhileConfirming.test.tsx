import { defer, firstValueFrom, type Observable, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { CancelledSince, PossibleResult } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { PricesUnavailableError } from '@/change/requireLivePrice';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { queries } from '@/network/query/queries';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { Network } from '@/network/request/Network';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { signedIn } from '../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox';
import { AssetAPILib } from './balances/AssetAPILib';
import { findCardOrder } from './cardPurchase/cardService';
import { resolveDWCoins } from './coins/chainCoin';
import { convertCoin } from './conversion/conversion';
import { convertSmallBalances, smallBalances } from './conversion/smallBalances';
import { findBankDeposit } from './fiat/bankTransfers';
import { coinsOf } from './moveToUS/coinsToSell';
import { sellCoins } from './moveToUS/sellCoins';
import { findWithdrawal } from './withdrawal/withdrawal';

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

/** Confirmation that the user gives after the price has changed. */
type DelayedConfirmation = Observable<boolean>;
/** Operations that sell a coin. */
const changes: Record<
  string,
  [coin: string, act: (delayedConfirmation: DelayedConfirmation) => Promise<ChangeOutcome>]
> = {
  'small balances': [
    'LINK',
    async (delayedConfirmation) => {
      const rows = await queries.fetch(smallBalances('USDT'));
      const { amount = '', received = '' } = rows.find(({ coin }) => coin === 'LINK') ?? {};
      return convertSmallBalances(
        { coins: ['LINK'], target: 'USDT', amounts: { LINK: amount }, received },
        delayedConfirmation,
        ignoreOutcome,
      );
    },
  ],
  'unsupported coins': [
    'XRP',
    async (delayedConfirmation) => {
      const { available: amount = '', worth = '' } = (await balanceOf('XRP')) ?? {};
      // 4: decimals of the pair's amounts.
      const pairs = new Map([['XRP/USDT', pairForTests('XRP/USDT', { amount: 4 })]]);
      return sellCoins([{ coin: 'XRP', amount, worth }], pairs, delayedConfirmation, ignoreOutcome);
    },
  ],
  'the second of two unsupported coins': [
    'XRP',
    async (delayedConfirmation) => {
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
      await firstValueFrom(delayedConfirmation);
      releaseResponse();
      const outcome = await selling;
      const results = outcome.status === 'accepted' ? outcome.reply : [];
      expect(results).toMatchObject([{ saleOutcome: { status: 'accepted' } }, { coin: 'XRP' }]);
      return results[1]!.saleOutcome;
    },
  ],
  'a conversion': [
    'XRP',
    async (delayedConfirmation) => {
      const price = String(await firstValueFrom(querySymbolTicker('XRP', 'USDT')));
      // Conversions have no confirmation: the price changes after the user has seen it, and before the tap.
      await firstValueFrom(delayedConfirmation);
      return convertCoin({ base: 'XRP', quote: 'USDT', side: 'sell', amount: '100', price }, ignoreOutcome);
    },
  ],
};

test.each(
  Object.entries(changes).flatMap(([name, change]) =>
    [0.95, 1.05].map((factor) => [name, factor, change] as const),
  ),
)('%s at %d of the displayed price: is rejected if it brings less', async (_, factor, [coin, act]) => {
  const before = await balanceOf(coin);
  const delayedConfirmation = defer(async () => {
    await sandbox.simulate('price', { coin, factor });
    // The new price applies from the next second on.
    await sandbox.simulate('clock', { shift: 5000 });
    return true;
  });
  const outcome = await act(delayedConfirmation);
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

test.each(Object.entries(changes))('%s: is rejected without current prices', async (name, [coin, act]) => {
  const { setInterval } = globalThis;
  // Shortens the timeout of the price request, which RxJS implements with `setInterval`.
  vi.spyOn(globalThis, 'setInterval').mockImplementation((run, time = 0) =>
    setInterval(run, time === 5000 ? 500 : time),
  );
  const before = await balanceOf(coin);
  const delayedConfirmation = defer(async () => {
    await sandbox.simulate('faults', { path: priceEndpoints[name], kind: 'timeout' });
    return true;
  });
  expect(await act(delayedConfirmation)).toMatchObject({
    status: 'rejected',
    error: new PricesUnavailableError(),
  });
  sandbox.faults.clear();
  expect((await balanceOf(coin))?.available).toBe(before?.available);
});

const sentRequest = createSentRequestNow('own');
/** Matches any request with the id "own", as missing fields are not compared. */
const record = {
  id: '1',
  order_id: '1',
  client_order_id: 'own',
  timestamp: Date.now(),
  create_time: Date.now(),
};
const coin = resolveDWCoins({ name: 'XRP', code: 'XRP_XRP', protocol: 'XRP' });
/** Searches for a record after a lost response, each with the name of the list in the server's response. */
const finders = {
  withdrawal: [
    () => findWithdrawal({ coin, amount: '1', address: 'r', memo: '' }, sentRequest),
    'transactions',
  ],
  'card purchase': [
    () => findCardOrder({ cardId: '1', amount: '1', fiat: 'EUR', coin: 'BTC' }, sentRequest),
    'list',
  ],
  'bank transfer': [
    () => findBankDeposit({ company: 'AlchemyPay', amount: '1', coin: 'EUR' }, sentRequest),
    'records',
  ],
} as const;

test.each<[keyof typeof finders, status: string, wrapper?: typeof CancelledSince | typeof PossibleResult]>([
  ['withdrawal', 'APPLIED'],
  ['withdrawal', 'FINISHED'],
  ['withdrawal', 'REJECTED', CancelledSince],
  ['withdrawal', 'FAILED', CancelledSince],
  ['withdrawal', 'CANCELED', CancelledSince],
  ['card purchase', 'pending'],
  // The card may have been charged, so a retry asks the user.
  ['card purchase', 'abnormal', PossibleResult],
  ['card purchase', 'timeout', PossibleResult],
  ['bank transfer', 'processing'],
  ['bank transfer', 'failed', CancelledSince],
])(
  'after a lost response, decides by the status whether a %s can be repeated: %s',
  async (kind, status, wrapper) => {
    const [find, list] = finders[kind];
    vi.spyOn(Network, 'get').mockImplementation(() => of({ [list]: [{ ...record, status }] }) as never);
    const found = await firstValueFrom<unknown>(find());
    expect(found).toBeDefined();
    expect([CancelledSince, PossibleResult].find((one) => found instanceof one)).toBe(wrapper);
  },
);

test('includes the fee when searching for a withdrawal to an address, but not for internal transfers', async () => {
  const withFee = { ...coin, fee: '1' };
  const receiver = { uid: '5', nickname: 'Ann', head_path: '' };
  // The amount of 10 minus the fee of 1.
  const recordWithoutFee = { id: '2', timestamp: Date.now(), amount: '9' };
  vi.spyOn(Network, 'get').mockImplementation(() => of({ transactions: [recordWithoutFee] }) as never);
  const find = (to?: typeof receiver) =>
    firstValueFrom(
      findWithdrawal(
        { coin: withFee, amount: '10', address: 'r', memo: '', receiver: to },
        // No record has this id, so the search compares amounts.
        createSentRequestNow('lost'),
      ),
    );
  // Internal transfers are free, so a record with another amount belongs to another transfer.
  expect(await find(receiver)).toBeUndefined();
  // The record of a withdrawal to an address may contain the received amount.
  expect(await find()).toMatchObject({ id: '2' });
});
