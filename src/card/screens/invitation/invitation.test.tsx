/*
 * Opens the invitation screen and checks it through what the user can see, once signed in and once
 * as a guest. Both tests prepare the card with `cardForTests` before they open the page.
 */
import { screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { cardForTests, findEnabledButton } from '@/card/cardForTests';
import { payCardApi } from '@/card/requests';
import * as platform from '@/platform/otherApps/shareText';
import PhysicalCardInvited from './PhysicalCardInvited';

const pages = { main: () => 'Home', PhysicalCardInvited };

test("shares a link with the user's code, and reports if that fails", async () => {
  await cardForTests();
  // The rejection leads the screen to its error message, while the spy still records the shared
  // text.
  const share = vi.spyOn(platform, 'shareText').mockRejectedValue(new Error('no apps'));
  const { invite_code } = await firstValueFrom(payCardApi.getInviteInfo().queryFn());
  const user = await openPageForTests(pages, 'PhysicalCardInvited');
  // Waits for the loaded code, because the button may already be enabled with the code of the
  // account.
  await screen.findByText(invite_code);
  await user.click(await findEnabledButton('Invite friends'));
  await screen.findByText(/^The invitation couldn't be shared/);
  // The link follows the title without a separator, so it is cut out from "http" to the end of the
  // line.
  const link = new URL(/https?:.*/.exec(share.mock.lastCall?.[0] ?? '')?.[0] ?? '');
  expect(Object.fromEntries(link.searchParams)).toMatchObject({
    referral: invite_code,
    // The earn tab.
    page: 'ARBITRAGE',
    params: '{"card_type":"VISA","screen":"CARD"}',
  });
});

test('guests see a sign-in button instead of their progress', async () => {
  await cardForTests();
  dispatch(AccountAction.signOut);
  await openPageForTests(pages, 'PhysicalCardInvited');
  await findEnabledButton('Sign in to invite');
  // Comes after the wait for the button: `queryByText` doesn't wait, and would find nothing on an
  // unfinished page either.
  expect(screen.queryByText('Your code')).toBeNull();
});
