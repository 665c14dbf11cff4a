import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { setBusy } from '@/change/busy';
import { loseAnswer } from '@/change/lost/lostForTests';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { marginWishByHand } from '@/futures/margin/marginByHand';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { lendForTests } from '@/network/dependency/lendForTests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { MoveMarginForm } from './MoveMarginForm';

const nothing = () => {};
const wishOf = (amount: string, isAdding: boolean) =>
  marginWishByHand({ id: '1', coin: 'USDT' }, amount, isAdding);

const show = (spare?: string) =>
  render(
    <PhoneForTests>
      <MoveMarginForm
        symbol={pairForTests('BTC.PERP/USDT')}
        margin="100"
        spare={spare}
        available="50"
        liquidationAt={() => undefined}
        thing="position"
        wishOf={wishOf}
        onMove={() => Promise.reject(new Error('Nothing is moved here'))}
        onDone={nothing}
        onAsk={nothing}
      />
    </PhoneForTests>,
  );

test.each([
  ['12.5', '12.5 USDT'],
  ['-4.75', '0 USDT'],
  [undefined, '-- USDT'],
])('of a position that can spare %s, at most %s is taken out', async (spare, most) => {
  show(spare);
  await userEvent.click(screen.getByText('Take out'));
  expect(await screen.findByText(most)).toBeTruthy();
});

test('who moves margin that an earlier try may have taken can press again', async () => {
  lendForTests('http://localhost', signedIn);
  show();
  const field = screen.getByRole('textbox');
  const button = () => screen.getByRole('button', { name: /^Add 60/ });
  const isWrong = () => field.getAttribute('aria-invalid') === 'true';
  await userEvent.type(field, '60');
  expect([isWrong(), button()]).toEqual([true, expect.objectContaining({ disabled: true })]);
  act(() => setBusy('position', true));
  expect(isWrong()).toBe(false);
  act(() => setBusy('position', false));
  expect(isWrong()).toBe(true);
  const settle = await act(() => loseAnswer('position', wishOf('60', true)));
  await waitFor(() => expect(button()).toHaveProperty('disabled', false));
  expect(isWrong()).toBe(false);
  await act(settle);
});
