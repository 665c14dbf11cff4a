import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { faceOf, openPacket } from './openPacket';
import { packetDetail, toPacket } from './packets';

/** Without its code: whoever asks for a packet knows that. */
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
  expire_time: 4e12,
  is_own: false,
};

test.each([
  [{}, undefined, 'closed'],
  [{ expire_time: 2 }, undefined, 'returned'],
  [{ settle_state: 'returned' }, undefined, 'returned'],
  [{ settle_state: 'received' }, undefined, 'finished'],
  [{}, 'success', 'taken'],
  [{}, 'finished', 'finished'],
  [{ is_own: true, settle_state: 'received' }, undefined, 'own'],
  [{ own_amount: '7', settle_state: 'transferred', expire_time: 2 }, 'duplicated', 'taken'],
] as const)('a packet with %o, after %s, is %s', (told, result, face) => {
  expect(faceOf({ packet: toPacket({ ...packet, ...told }), result })).toBe(face);
});

beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  setDependenciesForTests('http://127.0.0.1:9');
});
afterEach(() => void vi.useRealTimers());

test.each([
  ['what it is now', () => of({ ...packet, own_amount: '7' }), { ownAmount: '7' }],
  ['what was seen of it', () => throwError(() => ({ code: 500, message: 'no' })), { ownAmount: undefined }],
])('an outcome without its packet is told with %s', async (_, answer, told) => {
  const token = 'CALMWATERS23';
  const ask = vi.spyOn(Network, 'get').mockReturnValue(of(packet) as never);
  await queries.fetch(packetDetail(token));
  ask.mockImplementation(answer as never);
  vi.spyOn(Network, 'post').mockReturnValue(of({ result: 'success' }) as never);
  const end = openPacket(token, vi.fn());
  await vi.advanceTimersByTimeAsync(12_000);
  expect(await end).toMatchObject({ end: 'accepted', reply: { result: 'success', packet: told } });
});

test.each([
  [
    'the share that has come',
    'CALMWATERS22',
    { own_amount: '7' },
    { end: 'accepted', reply: { packet: { ownAmount: '7', token: 'CALMWATERS22' } } },
  ],
  ['that nobody knows, where there is none', 'CALMWATERS24', {}, { end: 'unknown' }],
])('after a lost answer the packet tells %s, and is opened once', async (_, token, told, expected) => {
  vi.spyOn(Network, 'get').mockReturnValue(of({ ...packet, ...told }) as never);
  const post = vi
    .spyOn(Network, 'post')
    .mockReturnValue(throwError(() => ({ code: -1, message: '', isUnknown: true })));
  const tell = vi.fn();
  const end = openPacket(token, tell);
  await vi.advanceTimersByTimeAsync(12_000);
  expect(await end).toMatchObject(expected);
  expect(tell).toHaveBeenCalledOnce();
  expect(post).toHaveBeenCalledOnce();
});
