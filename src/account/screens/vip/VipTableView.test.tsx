import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { ownFees } from '@/account/vip/marketFees';
import { VipTableView } from './VipTableView';

const rows = () => screen.getAllByRole('row').map((row) => [...row.querySelectorAll('[role=cell]')]);
const texts = () =>
  rows()
    .slice(1)
    .map((cells) => cells.map(({ textContent }) => textContent));

test('each market has its two fees; one that the server does not tell is not made up', () => {
  const rates = { coin_maker_fee_rate: '0.0004', coin_taker_fee_rate: 0.0005, leverage_maker_fee_rate: '' };
  const own = ownFees({ vipLevel: 'vip1', ...rates });
  const { rerender } = render(<VipTableView fees={own} />);
  const unknown = [
    ['Margin', '--', '--'],
    ['Futures', '--', '--'],
  ];
  expect(texts()).toEqual([['Spot', '0.04%', '0.05%'], ...unknown]);

  // What is lower on another level stands beside what is paid now.
  rerender(<VipTableView fees={{ ...own, spot: [0.0004, 0.000475] }} own={own} />);
  expect(texts()).toEqual([['Spot', '0.04%', '0.05%0.0475%'], ...unknown]);
});
