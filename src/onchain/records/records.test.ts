/*
 * Checks how loosely typed server data turns into records: token symbols, history entries, trades
 * and gas options, including values that the parsers don't know. The approval tests go a step
 * further and pass parsed history records to `approvalIn`, which derives one status for a token
 * and an amount. A record without contract and amount is first completed from the transactions
 * stored under `sentTransactionsKey`, so the test has to save the transaction before it asks for a
 * status.
 */
import { expect, test, vi } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
import { currentValueOf } from '@/network/store/currentValueOf';
import { completeSentRecord, saveSentTransaction } from '@/onchain/operations/sentTransactions';
import { sentTransactionsKey } from '@/onchain/storedKeys';
import { approvalIn } from '@/onchain/swap/approveStatus';
import { toGasPrice } from './operations';
import { toHistoryRecord } from './ownWallet';
import { ETH_ADDRESS, toToken } from './tokens';
import { toTrade } from './traders';

// For the comparison, symbols are put in capitals and stripped of all but letters and digits, so
// `$eth.` counts as ETH. WETH isn't among the compared names.
test.each([
  // Symbols that read like ETH or USDT are quoted if the token has another contract. \u2068 and \u2069 isolate text directions.
  ['ETH', ETH_ADDRESS, 'ETH'],
  ['ETH', `0x${'1'.repeat(40)}`, '“\u2068ETH\u2069”'],
  ['$eth.', `0x${'1'.repeat(40)}`, '“\u2068$eth.\u2069”'],
  ['USDT', ETH_ADDRESS, '“\u2068USDT\u2069”'],
  ['WETH', `0x${'1'.repeat(40)}`, 'WETH'],
])(
  'for the symbol %s with the contract %s, returns %s, also if parsed again',
  (symbol, token_address, shown) => {
    const token = toToken({ token_address, symbol });
    // The second parse finds ETH inside the quotation marks and quotes it again, but then the
    // inner marks are removed, so one pair remains.
    expect([token.symbol, toToken(token).symbol]).toEqual([shown, shown]);
  },
);

test("derives an approval from the user's transactions if its status is unknown", () => {
  const [coin, otherCoin] = ['1', '2'].map((digit) => `0x${digit.repeat(40)}`) as [string, string];
  // Approves 2.5 tokens, which are 2500000 in smallest units.
  const approve = (status: string, token_address = coin, minutesAgo = 1) =>
    toHistoryRecord({
      tx_type: 'approve',
      status,
      create_time: String(Math.floor(Date.now() / 1000) - 60 * minutesAgo),
      approve: { token: { token_address, decimals: 6 }, amount: '2.5' },
    });
  // Without a `create_time`, only its place in the list makes the swap later than an approval.
  const swap = toHistoryRecord({
    tx_type: 'swap',
    status: 'success',
    swap: { in_token: { token_address: coin } },
  });
  const statusForAmount =
    (amount: string) =>
    (...newestFirst: ReturnType<typeof toHistoryRecord>[]) =>
      approvalIn(newestFirst, coin, amount);
  // Exactly the approved amount: 2.5 with 6 decimals is 2500000.
  const statusOf = statusForAmount('2500000');
  expect(statusOf()).toBe('unapproved');
  // Neither record counts: one approves another token, the other has failed.
  expect(statusOf(approve('success', otherCoin), approve('failed'))).toBe('unapproved');
  expect(statusOf(approve('pending'))).toBe('pending');
  // "queued" isn't a known status. For ten minutes, such an approval counts as pending, then as complete.
  expect(statusOf(approve('queued'))).toBe('pending');
  expect(statusOf(approve('queued', coin, 11))).toBe('approved');
  // One smallest unit more than approved.
  expect(statusForAmount('2500001')(approve('success'))).toBe('unapproved');
  // A newer failed approval doesn't cancel the older successful one.
  expect(statusOf(approve('failed'), approve('success'))).toBe('approved');
  // The later swap has used the approval.
  expect(statusOf(swap, approve('success'))).toBe('unapproved');
});

test('recognizes an approval by its id, although the history contains no contract, also after a restart', async () => {
  const token = toToken({ token_address: `0x${'1'.repeat(40)}`, decimals: 6 });
  const fees = { type: 'medium', base_fee: '1', priority_fee: '1', gas_limit: '1', fee: '1' } as const;
  saveSentTransaction('9', { token, spender_address: '', amount: '2500000', fees });
  // The server's record has the symbol, but neither contract nor amount.
  const historyData = { tx_type: 'approve', status: 'success', approve: { token: { symbol: 'COIN' } } };
  // `completeRecord` is a parameter because the default belongs to the modules loaded first, while
  // the end of the test needs the reloaded function.
  const statusOf = (tx_id: string, amount: string, completeRecord = completeSentRecord) =>
    approvalIn([completeRecord(toHistoryRecord({ ...historyData, tx_id }))], token.token_address, amount);
  expect(statusOf('9', '2500000')).toBe('approved');
  expect(statusOf('9', '2500001')).toBe('unapproved');
  // No transaction was saved with this id, so nothing links the record to the token, and even the
  // smallest amount is unapproved.
  expect(statusOf('8', '1')).toBe('unapproved');

  // Simulates a restart: all modules are loaded again, and only the stored transactions are left.
  const storedTransactions = currentValueOf(LocalStorage.getObject(sentTransactionsKey));
  // The imports at the top keep their old instances, so the new ones must be imported dynamically
  // after this call.
  vi.resetModules();
  const { LocalStorage: restartedStorage } = await import('@/base/store/LocalStorage');
  // Filled before `sentTransactions` is loaded, as a real start would find it.
  restartedStorage.setObject(sentTransactionsKey, storedTransactions);
  const restarted = await import('@/onchain/operations/sentTransactions');
  expect(statusOf('9', '2500000', restarted.completeSentRecord)).toBe('approved');
});

test('keeps the known data of unknown types and states of transactions', () => {
  const data = {
    status: 'replaced',
    tx_type: 'bridge',
    transfer_out: { amount: 1.5 },
    create_time: '1700000000',
  };
  // The type comes from the nested `transfer_out` data, as `bridge` is unknown. Without such data,
  // it is `unknown`, as below.
  expect(toHistoryRecord(data)).toMatchObject({
    status: 'unknown',
    tx_type: 'transfer_out',
    transfer_out: { amount: '1.5' },
    create_time: 1_700_000_000_000,
  });
  expect(toHistoryRecord({ tx_type: 'bridge' }).tx_type).toBe('unknown');
  // `create_time` above is in milliseconds, but the `timestamp` of a trade stays in seconds.
  expect(toTrade({ side: 'lent', timestamp: '1700000000' })).toMatchObject({
    side: 'unknown',
    status: 'unknown',
    timestamp: 1_700_000_000,
  });
});

test.each([
  ['known names', ['slow', 'medium', 'fast'], ['slow 1', 'medium 2', 'fast 3']],
  ['unknown names', ['economy', 'standard', 'priority'], ['slow 1', 'medium 2', 'fast 3']],
  // 10 times 1, 1.25 and 1.5, rounded up.
  ['a single price', [], ['slow 10', 'medium 13', 'fast 15']],
  ['an additional option', ['slow', 'medium', 'fast', 'instant'], ['slow 1', 'medium 2', 'fast 3']],
])('assigns speeds to fees with %s', (_, types, expected) => {
  // Base fees rise with the position: 1, 2, 3 and, for `instant`, 4, which must not appear in the
  // result.
  const options = types.map((type, index) => ({ type, base_fee: String(index + 1), priority_fee: '0' }));
  // The order of the options isn't fixed.
  const { options: gasOptions } = toGasPrice({
    base_fee: '10',
    priority_fee: '1',
    options: options.toReversed(),
  });
  // Both sides are sorted, so the order of the returned options isn't tested.
  expect(gasOptions.map(({ type, base_fee }) => `${type} ${base_fee}`).toSorted()).toEqual(
    expected.toSorted(),
  );
});
