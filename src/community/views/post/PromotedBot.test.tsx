/*
 * Closes the recommendation and mounts the component a second time, which checks that the closing
 * outlives the component's own state.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { PromotedBot } from './PromotedBot';

exchangeForTests();

test('recommends a profitable bot below a post, until the user closes the recommendation', async () => {
  const { unmount } = render(<PromotedBot />);
  // The number of copies, followed by a positive return.
  expect((await screen.findByRole('link')).textContent).toMatch(/\d cop(y|ies)\+/);
  await userEvent.click(screen.getByRole('button', { name: 'Close' }));
  expect(screen.queryByRole('link')).toBeNull();
  unmount();
  // A new mount starts with fresh state, so what was stored on closing is all that can keep the
  // link away now.
  render(<PromotedBot />);
  // Long enough to load a recommendation.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(screen.queryByRole('link')).toBeNull();
});
