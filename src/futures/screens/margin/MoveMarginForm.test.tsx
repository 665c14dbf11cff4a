import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { MoveMarginForm } from './MoveMarginForm';

test.each([
  ['12.5', '12.5 USDT'],
  ['-4.75', '0 USDT'],
  [undefined, '-- USDT'],
])('of a position that can spare %s, at most %s is taken out', async (spare, most) => {
  const nothing = () => {};
  render(
    <PhoneForTests>
      <MoveMarginForm
        symbol={pairForTests('BTC.PERP/USDT')}
        margin="100"
        spare={spare}
        available="50"
        liquidationAt={() => undefined}
        thing="position"
        onMove={() => Promise.reject(new Error('Nothing is moved here'))}
        onDone={nothing}
        onAsk={nothing}
      />
    </PhoneForTests>,
  );
  await userEvent.click(screen.getByText('Take out'));
  expect(await screen.findByText(most)).toBeTruthy();
});
