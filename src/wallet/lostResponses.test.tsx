import { firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { CancelledSince, PossibleResult } from '@/change/change';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { signedIn } from '../../sandbox/core/signedIn';
import { findCardOrder } from './cardPurchase/findCardOrder';
import { resolveDWCoins } from './coins/chainCoin';
import { findBankDeposit } from './fiat/bankTransfers';
import { findWithdrawal } from './withdrawal/findWithdrawal';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9', signedIn));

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
