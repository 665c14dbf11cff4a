/*
 * Opens the margin rate tip from a button on a home page, follows its link and checks that the web
 * view page gets the address of the article.
 */
import { screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { useParams } from '@/base/route/useParams';
import { useMarginRateTip } from './useMarginRateTip';

afterEach(() => void vi.unstubAllEnvs());

const Home = () => (
  <button type="button" onClick={useMarginRateTip()}>
    {'?'}
  </button>
);
const Article = () => useParams('webview')?.url;

const url = 'https://help.test/liquidation';

test('the explanation of the margin rate links to the article about liquidation', async () => {
  // Set before the page opens, as the dialog has a link only if there is an address.
  vi.stubEnv('EXPO_PUBLIC_FUTURES_HELP', JSON.stringify({ liquidation: { en: url } }));
  const user = await openPageForTests({ Home, webview: Article }, 'Home');
  await user.click(screen.getByText('?'));
  await user.click(await screen.findByText('Read more'));
  expect(await screen.findByText(url)).toBeTruthy();
});
