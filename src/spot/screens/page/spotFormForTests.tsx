import { screen, waitFor, within } from '@testing-library/react';
import { expect, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { spotPairForTests } from '@/market/catalogue/pairForTests';
import { SpotOrderForm } from './SpotOrderForm';

/** Opens the order form of BTC/USDT. */
export const openSpotForm = (otherPages: Record<string, () => string> = {}) =>
  openPageForTests(
    { Home: () => 'Home', Form: () => <SpotOrderForm symbol={spotPairForTests} />, ...otherPages },
    'Form',
  );

/** Returns the price field once it shows the market price. */
export const findPriceField = async () => {
  const price = await screen.findByRole('textbox', { name: 'Price' });
  await waitFor(() => expect(price).toHaveProperty('value', expect.stringMatching(/\d/)));
  return price;
};

export const findConfirmation = async () => {
  const sheet = await screen.findByRole('dialog', { name: /^(Buy|Sell) / });
  return { sheet, confirmButton: within(sheet).getByRole('button', { name: /^Buy .*\d (BTC|USDT)$/ }) };
};

/** Changes the delays of RxJS, in milliseconds, until the end of the test. */
export const replaceDelays = (replace: (delay: number) => number) => {
  const { setInterval } = globalThis;
  vi.spyOn(globalThis, 'setInterval').mockImplementation((run, delay = 0) =>
    setInterval(run, replace(delay)),
  );
};
