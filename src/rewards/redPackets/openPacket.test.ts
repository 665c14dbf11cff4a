import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { openPacket, packetStateOf } from './openPacket';
import { packetDetail, toPacket } from './packets';

/** Server's record of a packet. It lacks the packet's `token`, which the request contains. */
const packet = {
  sender_name: 'Ann',
  coin: 'USDT',
  total_amount: '50',
  total_count: 5,
  gift_box_type: 'random',
  received_amount: '0',
  received_count: 0,
  returned_amount: '0',
  create_time: 1,
  // Far in the future.
  expire_time: 4e12,
  is_own: false,
};

// The second value is the server's result if the user has tried to open the packet. Users can still open "closed" packets.
test.each([
  [{}, undefined, 'closed'],
  [{ expire_time: 2 }, undefined, 'returned'],
  [{ settle_state: 'returned' }, undefined, 'returned'],
  [{ settle_state: 'received' }, undefined, 'finished'],
  [{}, 'success', 'taken'],
  [{}, 'finished', 'finished'],
  [{ is_own: true, settle_state: 'received' }, undefined, 'own'],
  [{ own_amount: '7', settle_state: 'transferred', expire_time: 2 }, 'duplicated', 'taken'],
] as const)('a packet with %o and the result %s is %s', (fields, result, state) => {
  expect(packetStateOf({ packet: toPacket({ ...packet, ...fields }), result })).toBe(state);
});

beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  setDependenciesForTests('http://127.0.0.1:9');
});
afterEach(() => void vi.useRealTimers());

test.each([
  ['the current packet', () => of({ ...packet, own_amount: '7' }), { ownAmount: '7' }],
  [
    'the packet as it was last seen',
    () => throwError(() => ({ code: 500, message: 'no' })),
    { ownAmount: undefined },
  ],
])('adds %s to a response that lacks it', async (_, response, fields) => {
  const token = 'CALMWATERS23';
  const getPacket = vi.spyOn(Network, 'get').mockReturnValue(of(packet) as never);
  await queries.fetch(packetDetail(token));
  getPacket.mockImplementation(response as never);
  vi.spyOn(Network, 'post').mockReturnValue(of({ result: 'success' }) as never);
  const outcome = openPacket(token, vi.fn());
  // Longer than any change takes, even if it has to search for the result of a lost request.
  await vi.advanceTimersByTimeAsync(12_000);
  expect(await outcome).toMatchObject({ status: 'accepted', reply: { result: 'success', packet: fields } });
});

test.each([
  [
    'the received share',
    'CALMWATERS22',
    { own_amount: '7' },
    { status: 'accepted', reply: { packet: { ownAmount: '7', token: 'CALMWATERS22' } } },
  ],
  ['an unknown outcome if there is no share', 'CALMWATERS24', {}, { status: 'unknown' }],
])('opens a packet once if the response is lost, and reports %s', async (_, token, fields, expected) => {
  vi.spyOn(Network, 'get').mockReturnValue(of({ ...packet, ...fields }) as never);
  const post = vi
    .spyOn(Network, 'post')
    .mockReturnValue(throwError(() => ({ code: -1, message: '', isUnknown: true })));
  const onOutcome = vi.fn();
  const outcome = openPacket(token, onOutcome);
  // Longer than the search for the result of a lost request.
  await vi.advanceTimersByTimeAsync(12_000);
  expect(await outcome).toMatchObject(expected);
  expect(onOutcome).toHaveBeenCalledOnce();
  expect(post).toHaveBeenCalledOnce();
});
