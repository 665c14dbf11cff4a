/*
 * Provides a mocked card service and shortcuts for tests of the money pages. `mockCardServer`
 * signs in and makes `Network.get` answer from an object that it returns, and the other helpers
 * open a page and find its controls. Call it before `open`, so that the page's first requests
 * already get mocked replies.
 */
import { screen } from '@testing-library/react';
import type { ComponentType } from 'react';
import { of } from 'rxjs';
import { vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { Network } from '@/network/request/Network';

/**
 * Shared between tests, unlike the responses built from it, so override fields in a copy.
 */
export const limit = { amount_limit: 500, max_amount_limit: 1000, used_amount_limit: 20 };
/** The server calls the spot account "bot_account". */
export const spot = { product_id: '0', product_name: 'bot_account' };
export const product = { product_id: '303', product_name: 'XRP/USDT' };
/**
 * A function, so that changes to the lists and entries end with the test.
 */
const createResponses = () => ({
  'card/list': {
    list: ['5', '6'].map((card_id) => ({ card_id, card_type: 'NORMAL', status: 'ACTIVE', is_owner: true })),
  },
  'master_card/list': { list: [] },
  'card/balance': { list: [{ card_id: '5', coin: 'USDT', free: '40', assets: '40', frozen: '0' }] },
  'card/transfer_sources': {
    source_list: [
      { ...spot, coin: 'USDT', free: '900.123456789' },
      { ...product, coin: 'USDT', free: '250' },
    ],
  },
  'card/spending_limit': { TRANSACTION: limit, DAY: limit, MONTH: limit },
  'card/auto_transfer': {
    coin: 'USDT',
    enabled: true,
    trigger_amount: '100',
    transfer_amount: '200',
    transfer_source_list: [spot],
  },
});

/** Mocks the server. Returns its responses by path: tests can change them, as each test gets new ones. */
export const mockCardServer = () => {
  const responses = createResponses();
  // No server listens at this address: all responses are mocked.
  signInForTests('http://127.0.0.1:9', {});
  vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
    // Looked up at each request, so later changes to the returned object count, too. The slash
    // keeps `/master_card/list` from matching `card/list`.
    const match = Object.entries(responses).find(([path]) => url.endsWith(`/${path}`));
    return of(match?.[1] ?? {}) as never;
  });
  return responses;
};

export const card = { card_id: '5', issuer: 'VISA' };
/**
 * Opens the page under the first key of `page`.
 */
export const open = (page: Record<string, ComponentType>, card_id = '5') =>
  openPageForTests({ Home: () => 'Home', ...page }, Object.keys(page)[0]!, { card_id });
export const button = (name: string | RegExp) => screen.findByRole('button', { name });
export const field = (name: string) => screen.findByRole('textbox', { name });
export const isDisabled = async (name: string) =>
  (await button(name)).getAttribute('aria-disabled') === 'true';
