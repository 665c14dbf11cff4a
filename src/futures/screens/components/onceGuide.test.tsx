/*
 * Checks that the guide decides at mount whether to show: becoming due later doesn't reveal it,
 * and a dismissal outlasts the component.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { DismissibleGuide } from './DismissibleGuide';

const guide = (isDue: boolean) => (
  <DismissibleGuide name="marginModeExplained" text="What it is for" isDue={isDue} />
);

test('does not appear late above a form in use, and stays hidden once dismissed', async () => {
  const late = render(guide(false));
  // The user is already filling in the form.
  late.rerender(guide(true));
  expect(screen.queryByText('What it is for')).toBeNull();
  late.unmount();

  // Due from its first render, the guide must show here: `getByText` throws if it doesn't.
  const next = render(guide(true));
  await userEvent.click(screen.getByText('Got it'));
  next.unmount();
  render(guide(true));
  expect(screen.queryByText('What it is for')).toBeNull();
});
