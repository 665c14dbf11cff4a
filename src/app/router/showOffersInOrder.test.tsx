/*
 * Renders three offers, of which the second can't be loaded, and closes the first to see that the
 * third follows.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { customReport } from '@/network/report/crashReport';
import { showOffersInOrder, type StartOffer } from './showOffersInOrder';

vi.mock('@/network/report/crashReport', () => ({ customReport: vi.fn() }));

const offer = (name: string): StartOffer => ({
  name,
  // A click on the button stands for the user closing the offer.
  load: () => Promise.resolve(({ onDone }) => <button onClick={onDone}>{name}</button>),
});

test('shows each offer after the previous one was closed, and skips one that fails', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const Offers = showOffersInOrder([
    offer('version'),
    { name: 'broken', load: () => Promise.reject(new Error('offline')) },
    offer('pop-up'),
  ]);
  render(<Offers />);
  const first = await screen.findByRole('button', { name: 'version' });
  // The index is still 0, so only the first view is rendered.
  expect(screen.queryByRole('button', { name: 'pop-up' })).toBeNull();
  await userEvent.click(first);
  // Nobody clicks for 'broken': its failure calls `onDone` too, which moves the index from 1 to 2.
  await screen.findByRole('button', { name: 'pop-up' });
  // The failed offer was reported.
  expect(customReport).toHaveBeenCalledTimes(1);
});
