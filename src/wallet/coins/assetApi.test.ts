/*
 * Replaces `Network.get` and `Network.post` with fixed responses, so that requests run through
 * their real parsing without a server. The tests check both directions: what callers receive from
 * a response, and what is passed to `Network`, read from the spy's last call. Dependencies are set
 * before each test, and the withdrawal test sets them again to supply its tokens. The last test
 * needs no response, as it only builds links.
 */
import { firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { getBlockExplorerUrl } from '@/wallet/history/blockExplorers';
import { AssetAPIImpl } from './assetApi';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

const api = new AssetAPIImpl();
/**
 * Returns the spy, so that a test can also inspect the request. Each later call replaces the
 * response for the requests that follow.
 */
const mockResponse = (response: unknown) => vi.spyOn(Network, 'post').mockReturnValue(of(response));

test.each<[string, object, object]>([
  ['waits for funds', { status: 'SHORTAGE' }, { status: 'processing', canCancel: true }],
  [
    'was rejected by the wallet',
    { status: 'RARUDA_REJECTED' },
    { status: 'failed', approvalReason: 'walletRejected' },
  ],
  // An empty reason isn't replaced by "walletRejected".
  ['was rejected without a reason', { status: 'RARUDA_REJECTED', reason: '' }, { approvalReason: '' }],
  // A name that every object has.
  ['has an unknown status', { status: 'toString' }, { status: undefined, canCancel: false }],
])('parses a withdrawal that %s', async (_, record, expected) => {
  vi.spyOn(Network, 'get').mockReturnValue(of({ transactions: [{ id: 1, type: 'withdraw', ...record }] }));
  // Only the listed fields are compared, but the array must have exactly one record.
  expect(await firstValueFrom(api.fetchDepositWithdrawHistoryV2('BTC', 'withdraw', 1))).toMatchObject([
    expected,
  ]);
});

test('treats missing and empty limits as none, but keeps "0"', async () => {
  // `readLimit` tests for truthiness: the text "0" passes and becomes 0, while an empty text gives
  // `null`, as does the missing `daily_max`.
  mockResponse([{ name: 'A' }, { name: 'B', limits: { withdraw: { max: '', min: '0' } } }]);
  const [first, second] = await firstValueFrom(api.requestAllBrokerCoinsV2());
  expect(first?.limits).toBeUndefined();
  expect(second?.limits?.withdraw).toEqual({ max: null, daily: null, min: 0 });
});

test('throws on rejections of the older service, and subtracts frozen balances', async () => {
  const sent = mockResponse({ code: 5, message: 'locked' });
  await expect(firstValueFrom(api.withdraw({ coin: 'BTC', amount: '1' }, 'id'))).rejects.toMatchObject({
    code: 5,
  });
  // The second argument of `withdraw` must arrive as `once`, because the server uses this id to
  // execute a repeated request only once.
  expect(sent.mock.lastCall?.[0]).toMatchObject({ once: 'id', signature: true });
  // This request throws only the message.
  await expect(firstValueFrom(api.fetchMergeBalance())).rejects.toBe('locked');
  // The available amount is the total minus the frozen one.
  const coin = { total: '0.3', frozen: '0.1' };
  // The older service lists "Cointype_NA" among the coins. It isn't one, and is left out.
  mockResponse({ code: 0, data: { BTC: coin, Cointype_NA: coin } });
  // Plain subtraction would give 0.19999999999999998, so the exact 0.2 also checks that the
  // amounts are subtracted as decimals.
  expect(await firstValueFrom(api.fetchMergeBalance())).toMatchObject([
    { currency: 'BTC', available: 0.2, balance: 0.3 },
  ]);
});

test('sends a withdrawal with both tokens and the entered codes only', async () => {
  const getTradingToken = () => of({ awsToken: 'a', tradingToken: 't' });
  setDependenciesForTests('http://127.0.0.1:9', { getTradingToken });
  const sent = mockResponse({});
  const withdrawal = { code: 'BTC', address: 'x', amount: '1', sms_code: '12', sms_code_id: '7' };
  expect(await firstValueFrom(api.withdrawV2(withdrawal, 'id'))).toBe(true);
  const { headers, data } = sent.mock.lastCall?.[0] ?? {};
  // This endpoint expects a third token, which is empty.
  expect(headers).toEqual({ Authorization: 'Bearer a|t|' });
  // An authenticator code and a note are always sent, codes by SMS or email only if entered.
  expect(data).toMatchObject({ ...withdrawal, google_code: '', note: '' });
  // `toMatchObject` ignores additional fields, so the absence of a code needs its own check.
  expect(data).not.toHaveProperty('email_code');
});

// A transaction id leads to the transaction, otherwise the address is used. Slashes in it are
// escaped, so that it can't change the path of the link. An unknown chain gives no link.
test.each([
  [{ coinName: 'USDT', protocol: 'TRC20', txId: 'ab' }, 'https://tronscan.org/#/transaction/ab'],
  [{ coinName: 'BTC', protocol: '', address: 'x/../y' }, 'https://mempool.space/address/x%2F..%2Fy'],
  [{ coinName: 'ABC', protocol: 'ABC', txId: 'ab' }, undefined],
])('links %o to its block explorer', (transaction, url) =>
  expect(getBlockExplorerUrl(transaction)).toBe(url),
);
