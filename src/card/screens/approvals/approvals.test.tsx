import { screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { queries } from '@/network/query/queries';
import { cardForTests, readyButton } from '../../cardForTests';
import { payCardApi } from '../../requests';
import PayCardVisaVerify from './PayCardVisaVerify';
import PayCardVisaVerifyCommit from './PayCardVisaVerifyCommit';

const pages = { main: () => 'Home', PayCardVisaVerify, PayCardVisaVerifyCommit };

let opened: Awaited<ReturnType<typeof cardForTests>>;
beforeEach(async () => {
  opened = await cardForTests();
});

const shop = 'Corner Books';
const askForPayment = async () => {
  const { sandbox, card_id } = opened;
  const reply = await sandbox.turn('card/ask', { card_id, merchant: shop, amount: '12.5', currency: 'EUR' });
  const id: string = (await reply.json()).data.id;
  return { id, card_id, sandbox };
};
const request = (id: string) => payCardApi.getOOBDetailById('VISA', id);
const button = (name: string) => screen.findByRole('button', { name });

test('a payment that waits is approved, with its shop and amount in view', async () => {
  const { id, card_id } = await askForPayment();
  const user = await openPageForTests(pages, 'PayCardVisaVerify', { card_id });
  await user.click(await screen.findByText(shop));
  await screen.findByText(`${shop} asks for`);
  screen.getByRole('heading', { name: '12.50 EUR' });
  await user.click(await readyButton('Approve'));
  await screen.findByText('Approved. You can go back to the shop');
  expect(screen.queryByRole('button', { name: 'Approve' })).toBeNull();
  await expect(firstValueFrom(request(id).ask())).resolves.toMatchObject({ status: 'PASS' });
});

test('the first end holds: whoever comes too late is told so', async () => {
  const { id, card_id, sandbox } = await askForPayment();
  const user = await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
  const approve = await readyButton('Approve');
  await sandbox.turn('clock', { shift: 600_000 });
  await user.click(approve);
  await screen.findByText('The shop had stopped waiting. Nothing is paid');
  expect(await screen.findByText('Timed out')).toBeTruthy();
});

test('what an earlier visit knew of a request decides nothing', async () => {
  const { id, card_id, sandbox } = await askForPayment();
  await queries.fetch(request(id));
  await sandbox.turn('faults', { path: '/straitsXHost/card/verify/detail', kind: 'timeout' });
  await openPageForTests(pages, 'PayCardVisaVerifyCommit', { card_id, issuer: 'VISA', id });
  expect(await button('Approve')).toHaveProperty('disabled', true);
  expect(await button('Reject')).toHaveProperty('disabled', true);
});
