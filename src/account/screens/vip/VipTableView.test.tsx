import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { VipTableView } from './VipTableView';

test('each market has its two fees; one that the server does not tell is not made up', () => {
  const rates = { coin_maker_fee_rate: '0.0004', coin_taker_fee_rate: 0.0005, leverage_maker_fee_rate: '' };
  render(<VipTableView membership={{ vipLevel: 'vip1', ...rates }} />);
  const rows = screen.getAllByRole('row').map(({ textContent }) => textContent);
  expect(rows.slice(1)).toEqual(['Spot0.04%/0.05%', 'Margin--/--', 'Futures--/--']);
});
