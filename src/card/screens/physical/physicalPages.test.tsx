import { act, screen, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { client } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import * as platform from '@/platform/shareText';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { payCardApi } from '../../requests';
import * as secrets from '../../secrets';
import PayCardPin from './PayCardPin';
import PayCardVisaVerify from './PayCardVisaVerify';
import PayCardVisaVerifyCommit from './PayCardVisaVerifyCommit';
import PhysicalCardInvited from './PhysicalCardInvited';
import PhysicalCardSteps from './PhysicalCardSteps';

const pages = {
  main: () => 'Home',
  PayCardVisaVerify,
  PayCardVisaVerifyCommit,
  PhysicalCardSteps,
  PayCardPin,
  PhysicalCardInvited,
};

let sandbox: Sandbox;
let card_id = '';
beforeEach(async () => {
  sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  const cards = await firstValueFrom(payCardApi.getCards('VISA').ask());
  card_id = cards.find(({ card_type }) => card_type === 'NORMAL')?.card_id ?? '';
});

const shop = 'Corner Books';
const askForPayment = async (): Promise<string> => {
  const reply = await sandbox.turn('card/ask', { card_id, merchant: shop, amount: '12.5', currency: 'EUR' });
  return (await reply.json()).data.id;
};
const request = (id: string) => payCardApi.getOOBDetailById('VISA', id);
const button = (name: string) => screen.findByRole('button', { name });
const ready = async (name: string) => {
  const found = await button(name);
  await waitFor(() => expect(found).toHaveProperty('disabled', false));
  return found;
};

test('a payment that waits is approved, with its shop and amount in view', async () => {
  const id = await askForPayment();
  const user = await openPageForTests(pages, 'PayCardVisaVerify', { card_id });
  await user.click(await screen.findByText(shop));
  await screen.findByText(`${shop} asks for`);
  screen.getByRole('heading', { name: '12.50 EUR' });
  await user.click(await ready('Approve'));
  await screen.findByText('Approved. You can go back to the shop');
  expect(screen.queryByRole('button', { name: 'Approve' })).toBeNull();
  await expect(firstValueFrom(request(id).ask())).resolves.toMatchObject({ status: 'PASS' });
});

test('the first end holds: whoever comes too late is told so', async () => {
  const id = await askForPayment();
  const user = await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
  const approve = await ready('Approve');
  await sandbox.turn('clock', { shift: 600_000 });
  await user.click(approve);
  await screen.findByText('The shop had stopped waiting. Nothing is paid');
  expect(await screen.findByText('Timed out')).toBeTruthy();
});

test('what an earlier visit knew of a request decides nothing', async () => {
  const id = await askForPayment();
  await queries.fetch(request(id));
  await sandbox.turn('faults', { path: '/straitsXHost/card/verify/detail', kind: 'timeout' });
  await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
  expect(await button('Approve')).toHaveProperty('disabled', true);
  expect(await button('Reject')).toHaveProperty('disabled', true);
});

test('a card goes to the address that was typed and then shown', async () => {
  const user = await openPageForTests(pages, 'PhysicalCardSteps', { card_id });
  await user.click(await button('Change the address'));
  const city = screen.getByRole('textbox', { name: 'City' });
  await user.clear(city);
  await user.click(await button('Save address'));
  await screen.findByText('Please fill this in');
  await user.type(city, 'Cork');
  // An answer that comes late doesn't touch what is typed.
  await act(() => queries.refresh(payCardApi.getPhysicalCardList(card_id).key));
  await user.click(await ready('Save address'));
  await user.click(await ready('Send my card'));
  await screen.findByText(/Cork Ireland .*can't be changed/);
  await user.click(await button('Send it'));
  await ready('My card has arrived');
  const [delivery] = await firstValueFrom(payCardApi.getPhysicalCardList(card_id).ask());
  expect(delivery).toMatchObject({ logistics_status: 'WAIT_RECEIVE', city: 'Cork', region: 'IE' });
});

test("the address of the issuer's page is known to the page in front, and to nobody else", async () => {
  const pass = 'https://issuer.test/pin?pin_token=once';
  const asked = vi.spyOn(secrets, 'askPinPage').mockReturnValue(of({ url: 'javascript:alert(1)' }));
  const user = await openPageForTests(pages, 'PayCardPin', { card_id });
  await user.click(await ready('Choose the PIN'));
  await screen.findByText(/^The issuer's page can't be opened/);
  expect(document.querySelector('iframe')).toBeNull();

  asked.mockReturnValue(of({ url: pass }));
  await user.click(await ready('Choose the PIN'));
  await waitFor(() => expect(document.querySelector('iframe')?.src).toBe(pass));
  const answers = client.getQueryCache().getAll();
  const kept = [
    navigationContainerRef.getRootState(),
    answers.map(({ state }) => state.data),
    Object.entries(localStorage),
    location.href,
  ];
  expect(JSON.stringify(kept)).not.toContain('pin_token');
  await user.click(await button('Back to the card'));
  await waitFor(() => expect(document.querySelector('iframe')).toBeNull());
});

test("an invitation carries the user's code; one that can't be shared is told", async () => {
  const share = vi.spyOn(platform, 'shareText').mockRejectedValue(new Error('no apps'));
  const { invite_code } = await firstValueFrom(payCardApi.getInviteInfo().ask());
  const user = await openPageForTests(pages, 'PhysicalCardInvited');
  await screen.findByText(invite_code);
  await user.click(await ready('Invite friends'));
  await screen.findByText(/^The invitation couldn't be shared/);
  const link = new URL(/https?:.*/.exec(share.mock.lastCall?.[0] ?? '')?.[0] ?? '');
  expect(Object.fromEntries(link.searchParams)).toMatchObject({
    referral: invite_code,
    page: 'ARBITRAGE',
    params: '{"card_type":"VISA","screen":"CARD"}',
  });
});
