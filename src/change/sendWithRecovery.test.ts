import { map, NEVER, type Observable, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { minute } from '@/network/clock/spans';
import { afterSearches, found, lostResponse, runSameChange, setUpChanges } from './changesForTests';
import { findCreatedRecord } from './recovery/findCreatedRecord';

// A response is lost, and the change searches for the result before it ends.

setUpChanges();

test('searches for the result after a lost response instead of sending the request again', async () => {
  const request = vi.fn((_id: string) => lostResponse);
  const looks = [undefined, 'found'];
  const outcome = runSameChange(({ send }) => send(request, () => of(looks.shift())));
  await vi.advanceTimersByTimeAsync(3000);
  expect(await outcome).toEqual({ status: 'accepted', reply: 'found' });
  expect(request).toHaveBeenCalledTimes(1);
});

test('searches for the result if an accepted response lacks expected fields', async () => {
  const outcome = runSameChange(({ send }) =>
    send(
      () => of(null as unknown as { id: string }).pipe(map(({ id }) => id)),
      () => of('12'),
    ),
  );
  await vi.advanceTimersByTimeAsync(600);
  expect(await outcome).toEqual({ status: 'accepted', reply: '12' });
});

// The number is the time until the outcome, in milliseconds. Searches start after 0.5, 2.5 and 8.5 seconds, or after the pause
// that the server asks for, but within 15 seconds. After 20 seconds, the outcome is unknown.
test.each<[string, object, () => Observable<string | undefined>, number, string]>([
  ['all searches hang', {}, () => NEVER, 20_000, 'unknown'],
  ['only the first search hangs', {}, vi.fn(found).mockReturnValueOnce(NEVER), 2600, 'accepted'],
  ['the server asks for a short pause', { retryAfter: 5000 }, found, 5100, 'accepted'],
  ['the server asks for too long a pause', { retryAfter: minute }, found, 15_000, 'accepted'],
])(
  'limits the time of the search after a lost response: %s',
  async (_, errorFields, look, time, expected) => {
    const outcome = vi.fn();
    const lost = throwError(() => ({ code: 503, isUnknown: true, ...errorFields }));
    void runSameChange(({ send }) => send(() => lost, look)).then(outcome);
    await vi.advanceTimersByTimeAsync(time - 200);
    expect(outcome).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(300);
    expect(outcome).toHaveBeenCalledWith(expect.objectContaining({ status: expected }));
  },
);

test('does not match the record of an accepted request with an identical later one', async () => {
  const orders: { id: string; own: string; time: number; amount: string }[] = [];
  // Names of the fields in `orders`. `own` is for the request's id, which this server doesn't store.
  const marks = { id: 'id', requestId: 'own', time: 'time' } as const;
  const buy = (reply: Observable<string>) =>
    runSameChange(({ send }) =>
      send(
        () => reply,
        (sent) => of(findCreatedRecord(orders, sent, marks, { amount: '1' })?.id),
      ),
    );
  orders.push({ id: '7', own: '', time: Date.now(), amount: '1' });
  expect(await buy(of('7'))).toMatchObject({ status: 'accepted' });
  const second = buy(lostResponse);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await second).toEqual({ status: 'unknown', done: 0 });
});
