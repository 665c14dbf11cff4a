/*
 * Renders the button over a fake list and checks that one press makes one scroll call, with the
 * target shape that this kind of list expects.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useRef } from 'react';
import { expect, test, vi } from 'vitest';
import { BackToTopButton } from './BackToTopButton';

test.each([
  ['a sectioned list', 'scrollToLocation', { sectionIndex: 0, itemIndex: 0 }],
  ['a list', 'scrollToOffset', { offset: 0 }],
  ['a scroll view', 'scrollTo', { y: 0 }],
])('scrolls %s to the top', async (_, method, target) => {
  // Both methods share this mock, so calling the wrong one shows up as a wrong target, and calling
  // both as a second call.
  const scroll = vi.fn();
  // Lists can have `scrollTo`, too, but must be scrolled by their own method.
  const Button = () => <BackToTopButton listRef={useRef({ scrollTo: scroll, [method]: scroll })} />;
  render(<Button />);
  await userEvent.click(screen.getByRole('button', { name: 'Back to top' }));
  expect(scroll).toHaveBeenCalledExactlyOnceWith(target);
});
