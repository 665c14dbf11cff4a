/*
 * Selects two bots and checks that the question about the coins names the one that can sell them.
 * `SheetHost` is rendered as well, because the confirmation opens in a second sheet.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { SheetHost } from '@/component/sheet/SheetHost';
import CloseSeveral from './CloseSeveral';

exchangeForTests();

test('names the bots whose coins can be sold, as others ignore that choice', async () => {
  render(
    <>
      <CloseSeveral onDone={() => undefined} />
      <SheetHost />
    </>,
  );
  const botOf = (kind: string) =>
    screen.getAllByRole('checkbox').find(({ textContent }) => textContent?.includes(kind));
  await waitFor(() => expect(botOf('Infinity grid')).toBeDefined());
  // An order in parts always keeps the coins that it has bought.
  for (const kind of ['Infinity grid', 'Order in parts']) await userEvent.click(botOf(kind) ?? document.body);
  // The count proves that both clicks selected a bot: if one wasn't found, its click went to the
  // body.
  await userEvent.click(screen.getByRole('button', { name: 'Close 2 bots' }));
  await screen.findByText('Sell the coins');
  screen.getByText('What do you want to get back from BTC/USDT (Infinity grid)?');
});
