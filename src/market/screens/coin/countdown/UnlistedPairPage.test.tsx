/*
 * Renders the page of a pair outside the catalogue with mocked responses, and checks which outcome
 * appears: a countdown, an offer to try again, or the statement that the pair isn't available.
 */
import { render, screen } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { UnlistedPairPage } from './UnlistedPairPage';

vi.mock('./CountdownCoinDetail', () => ({ CountdownCoinDetail: () => 'countdown' }));
vi.mock('@/component/page/PageHeader', () => ({ PageHeader: () => null }));

// The response repeats the request's data and adds a time one hour ahead, so the listing is still
// pending. The countdown can only appear if the page asks with the base as written in `pairKey`.
test('shows the countdown of an announced perpetual, which has no spot pair', async () => {
  // The listing is only found by the base with ".PERP": there is none for the spot pair NOVA/USDT.
  vi.spyOn(Network, 'get').mockImplementation(({ data }) =>
    of(isRecord(data) && data.base === 'NOVA.PERP' ? { ...data, online_at: now() + hour } : {}),
  );
  render(<UnlistedPairPage pairKey="NOVA.PERP/USDT" />);
  expect(await screen.findByText('countdown')).toBeDefined();
});

// A lost response leaves the question open, so the page offers a retry. A rejection with a code
// settles it.
test.each([
  ['without a response', { isUnknown: true }, 'Try again'],
  ['after a rejection', { code: -1 }, "This pair isn't available."],
])('%s, does not guess whether a pair exists', async (_case, error, text) => {
  vi.spyOn(Network, 'get').mockImplementation(() => throwError(() => error));
  render(<UnlistedPairPage pairKey="NOVA2/USDT" />);
  expect(await screen.findByText(text)).toBeDefined();
});
