/*
 * Tests changes defined with `createChangeDefiner` on a small record. `load` is a mock that
 * returns the latest record, while `displayed` stays as it was when the form opened. Each test
 * first sets what `load` returns and then passes `displayed`, so a rejection stems from a
 * difference between the two.
 */
import { firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { change } from './change';
import { OutdatedError } from './checks';
import { createChangeDefiner, mustStayTrue } from './createChangeDefiner';

beforeEach(() => setDependenciesForTests('http://localhost'));

const displayed = { id: '1', stop: '50', size: '3' };
const load = vi.fn(() => of(displayed));
const defineChange = createChangeDefiner({
  recordForRun: ({ id }: typeof displayed) => ({ id }),
  load,
  currentText: ({ stop }) => stop,
});

/** Overwrites the stop. Only a removal depends on it. */
const setStop = defineChange({
  ifUnchanged: ({ stop }, price: string) => (price ? undefined : { stopLoss: stop }),
  run: ({ id, precondition }, price: string) =>
    change({
      lockKey: id,
      kind: 'bot.set/priceRange',
      choice: price,
      precondition,
      steps: async (choice, { send }) =>
        send(
          () => of(choice),
          () => of(undefined),
        ),
      onOutcome: () => {},
    }),
});

test.each([
  ['is sent after another value has changed', '', { size: '4' }, { status: 'accepted' }],
  ['is rejected after its own value has changed', '', { stop: '60' }, { error: expect.any(OutdatedError) }],
  ['is sent after any change if it depends on nothing', '70', { stop: '60' }, { status: 'accepted' }],
])('a change %s', async (_, price, changedElsewhere, expected) => {
  // With '70', `ifUnchanged` returns `undefined`, so the loaded stop of 60 isn't compared with the
  // displayed 50.
  load.mockReturnValue(of({ ...displayed, ...changedElsewhere }));
  expect(await setStop(displayed, price)).toMatchObject(expected);
});

const expectSizeCovers = defineChange({
  // Evaluated for the displayed record and again for the loaded one. A quantity of 4 exceeds the
  // displayed 3, but a loaded 5 covers it, which is enough. A quantity of 2 was covered by 3 and
  // isn't by a loaded 1, so the check fails.
  ifUnchanged: ({ size }, quantity: number) => ({ size: mustStayTrue(Number(size) >= quantity) }),
  // Returns the precondition itself, so that the test can run its check without a change.
  run: ({ precondition }, _quantity: number) => precondition,
});

// The form has opened with a size of 3.
test.each([
  ['passes if its condition is met now, even if it was not when the form opened', 4, '5', undefined],
  ['fails if its condition is no longer met', 2, '1', expect.any(OutdatedError)],
])('a precondition with `mustStayTrue` %s', async (_, quantity, size, expected) => {
  load.mockReturnValue(of({ ...displayed, size }));
  const precondition = expectSizeCovers(displayed, quantity);
  const checking = 'check' in precondition && firstValueFrom(precondition.check());
  // Turns a rejection into a value, so that one `toEqual` covers both rows. A check that passes
  // emits `undefined`.
  expect(await Promise.resolve(checking).catch((error: unknown) => error)).toEqual(expected);
});

test('a rejection names the value that has changed, with its new figure', async () => {
  load.mockReturnValue(of({ ...displayed, stop: '60' }));
  expect(await setStop(displayed, '')).toMatchObject({
    error: { message: expect.stringContaining('Stop-loss 60') },
  });
});
