/*
 * Tests the hint that tells from which profit on a stop-loss can lock in a gain, for a copied
 * position whose leader receives a share. The input gets a hand-made position, so no server is
 * needed.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { ExitInput } from './ExitInput';

test('shows the minimum profit to lock in after the share of the copied leader', async () => {
  render(
    <>
      <ExitInput
        exit={{ mode: 'sl', by: 'price', value: '' }}
        positionToExit={{
          symbol: pairForTests('BTC.PERP/USDT'),
          coin: 'USDT',
          margin: '100',
          isLong: true,
          openQuantity: '0.1',
          latest: '68000',
          prices: { LASTPRICE: '68000' },
          // The hint doesn't depend on these two conversions, so zeros are enough.
          returnAt: () => new SafeDecimal(0),
          priceAt: () => new SafeDecimal(0),
          minProfitToLock: new SafeDecimal(10),
          // The leader gets a tenth.
          userProfitOf: (profit) => profit.times(0.9),
        }}
        onChange={() => undefined}
        label="Close at"
        isError={false}
      />
      <OverlayHost />
    </>,
  );
  await userEvent.click(screen.getByRole('button', { name: /^Enter as/ }));
  // Finds the hint by its beginning and then compares the whole text: 10 × 0.9 = 9 USDT, not the
  // 10 before the leader's share.
  expect(await screen.findByText(/^Once closing now brings/)).toHaveProperty(
    'textContent',
    'Once closing now brings 9 USDT',
  );
});
