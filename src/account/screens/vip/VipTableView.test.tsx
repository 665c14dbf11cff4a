import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userFeesOf } from '@/account/vip/marketFees';
import { VipTableView } from './VipTableView';

const rows = () => screen.getAllByRole('row').map((row) => [...row.querySelectorAll('[role=cell]')]);
const texts = () =>
  rows()
    .slice(1)
    .map((cells) => cells.map(({ textContent }) => textContent));

test('shows both fees of each market, and "--" for missing ones', () => {
  // The server's names for spot pairs and leveraged tokens are "coin" and "leverage".
  const rates = { coin_maker_fee_rate: '0.0004', coin_taker_fee_rate: 0.0005, leverage_maker_fee_rate: '' };
  const userFees = userFeesOf({ vipLevel: 'vip1', ...rates });
  const { rerender } = render(<VipTableView fees={userFees} />);
  const unknown = [
    ['Leveraged tokens', '--', '--'],
    ['Futures', '--', '--'],
  ];
  expect(texts()).toEqual([['Spot', '0.04%', '0.05%'], ...unknown]);

  // Lower fees of another level are shown next to the current ones.
  rerender(<VipTableView fees={{ ...userFees, spot: [0.0004, 0.000475] }} own={userFees} />);
  expect(texts()).toEqual([['Spot', '0.04%', '0.05%0.0475%'], ...unknown]);
});
