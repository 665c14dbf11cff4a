/*
 * Checks that tapping a search result records its coin in the history even if the tap deselects
 * the part, by filtering, tapping, cancelling and then searching again from the history.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { earnProduct } from '@/earn/products/productQueries';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { queries } from '@/network/query/queries';
import FSACompositeProductSelectPage from './FSACompositeProductSelectPage';

sandboxAtNoonForTests();

test('adds the coin of a tapped search result to the search history', async () => {
  // A portfolio of three coins.
  const { composite_products: products = [] } = await queries.fetch(earnProduct('fsArbitrageV2', '311'));
  const parts = products.map((product) => ({ product, userProduct: {} }));
  const user = await openPageForTests(
    {
      // `onSelected` does nothing, so `selectedIds` stays the same and the result depends on the
      // history alone.
      Home: () => (
        <FSACompositeProductSelectPage
          parts={parts}
          selectedIds={['313']}
          onSelected={() => undefined}
          onDone={() => undefined}
        />
      ),
    },
    'Home',
  );
  const field = screen.getByRole('searchbox', { name: 'Search coins' });
  await user.type(field, 'eth');
  expect(screen.getAllByRole('checkbox')).toHaveLength(1);
  // ETH (id 313) was selected, so this deselects it. The history contains it all the same.
  await user.click(screen.getByRole('checkbox', { name: /ETH/ }));
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  // Cancelling removes the filter, so the full list of three is back.
  expect(screen.getAllByRole('checkbox')).toHaveLength(3);
  await user.click(field);
  // The history entry is a button, and pressing it filters the list again without typing.
  await user.click(screen.getByRole('button', { name: 'ETH' }));
  expect(screen.getAllByRole('checkbox')).toHaveLength(1);
});
