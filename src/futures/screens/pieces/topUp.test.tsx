/*
 * Checks topping up for a practice pair and for a real one, with the hooks and the order flow
 * working together. The steps build on each other: the practice balance starts at '0', a press
 * raises it to '10000', and an order then takes its stake from that.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { useOneClickMoney } from '../../oneClick/useOneClickMoney';
import { openOneClick } from '../../open/openOneClick';
import { leverageTiersOf } from '../../pair/leverageTiers';
import { useTopUp } from './useTopUp';

shareExchangeForTests();
const symbol = pairForTests('BTC.PERP/USDT');

test('practice money opens a position, and money of the futures account is a transfer away', async () => {
  const practice = pairForTests('BTC.PERP/VAVERU');
  // One render holds all three hooks, so the balance that is checked lives beside the buttons that
  // change it.
  const form = renderHook(() => ({
    available: useOneClickMoney(practice.quote),
    practise: useTopUp(practice, true),
    real: useTopUp(symbol, true),
  })).result;
  // Waiting for '0' first shows that the later '10000' comes from the press and wasn't there
  // before.
  await waitFor(() => expect(form.current.available).toBe('0'));
  expect(form.current.real.text).toBe('transfer_button_title');
  act(form.current.practise.onPress);
  await waitFor(() => expect(form.current.available).toBe('10000'));

  await queries.fetch(leverageTiersOf(practice.symbol));
  // `as const` keeps 'BUY' and 'Market' as literal types; without it they would widen to plain
  // strings.
  const wanted = { symbol: practice, side: 'BUY', leverage: 10, mode: 'Market', available: '10000' } as const;
  const end = await openOneClick({ ...wanted, investInfo: { invest: '100' } }, () => {});
  expect(end.end).toBe('accepted');
  // 10000 - 100 = 9900: the stake is taken once, and the leverage of 10 doesn't multiply it.
  await waitFor(() => expect(form.current.available).toBe('9900'));
});
