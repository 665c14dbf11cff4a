/*
 * Checks the browser version of `WebFrameView`: once a blocked address is reported, a message has
 * to take the place of the page. A real content security policy isn't involved, as the mock hands
 * the test the callback.
 */
import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import type { OwnSitesFrame } from './OwnSitesFrame';
import { WebFrameView } from './webFrameView.web';

/** Replaces the frame. `reject` reports an address that the browser has blocked. */
const frame = vi.hoisted((): { reject?: (site: string) => void } => ({}));
vi.mock('./OwnSitesFrame', () => ({
  OwnSitesFrame: ({ onRejected }: Parameters<typeof OwnSitesFrame>[0]) => {
    frame.reject = onRejected;
    return null;
  },
}));

test.each([
  ['an external site', 'https://stranger.test', 'web_page_elsewhere'],
  // Browsers omit the address.
  ['a link to a mail address', '', 'list_load_failed_empty'],
] as const)('explains why %s is blocked', (_, site, text) => {
  // `isOwn` is needed, because other sites are rendered without `OwnSitesFrame` and `reject` would
  // not be set.
  render(<WebFrameView ref={null} url="https://ours.test" isOwn onMove={() => {}} onMessage={() => {}} />);
  act(() => frame.reject?.(site));
  expect(screen.getByText($st(text, { host: 'stranger.test' }))).toBeTruthy();
});
