/*
 * Passes `tellFilled` an accepted end and a lookup that answers at once, then reads the newest
 * toast.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import { useToasts } from '@/component/toast/toasts';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { lendForTests } from '@/network/dependency/lendForTests';
import { tellFilled } from './tellSpotOrder';

test.each([
  ['still waits, or is unknown', undefined, 'Order placed'],
  ['has ended with nothing traded', 0, /^Nothing was traded/],
  ['has traded', 0.01, 'Bought 0.01 BTC'],
])('an order that %s', async (_, filled, words) => {
  lendForTests('http://localhost');
  const toasts = renderHook(useToasts);
  tellFilled({ symbol, side: 'BUY' }, () => of(filled))({ end: 'accepted', reply: {} });
  // As long as there is no toast, the text is `undefined` and the match throws, which makes
  // `waitFor` try again.
  await waitFor(() => expect(toasts.result.current.at(-1)?.text).toMatch(words));
});
