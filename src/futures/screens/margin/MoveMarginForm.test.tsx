import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { MoveMarginForm } from './MoveMarginForm';

const metrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

test.each([
  ['12.5', '12.5 USDT'],
  ['-4.75', '0 USDT'],
  [undefined, '-- USDT'],
])('of a position that can spare %s, at most %s is taken out', async (spare, most) => {
  const nothing = () => {};
  render(
    <SafeAreaProvider initialMetrics={metrics}>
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
    </SafeAreaProvider>,
  );
  await userEvent.click(screen.getByText('Take out'));
  expect(await screen.findByText(most)).toBeTruthy();
});
