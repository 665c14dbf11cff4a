import { render, screen } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { UnlistedPairPage } from './UnlistedPairPage';

vi.mock('./CountdownCoinDetail', () => ({ CountdownCoinDetail: () => 'countdown' }));
vi.mock('@/component/page/PageHeader', () => ({ PageHeader: () => null }));

test('shows the countdown of an announced perpetual, which has no spot pair', async () => {
  // The listing is only found by the base with ".PERP": there is none for the spot pair NOVA/USDT.
  vi.spyOn(Network, 'get').mockImplementation(({ data }) =>
    of(isRecord(data) && data.base === 'NOVA.PERP' ? { ...data, online_at: now() + hour } : {}),
  );
  render(<UnlistedPairPage pairKey="NOVA.PERP/USDT" />);
  expect(await screen.findByText('countdown')).toBeDefined();
});
