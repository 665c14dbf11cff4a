/*
 * Walks one demo card through its delivery and then through its PIN page, against the sandbox's
 * own routes. An address must be stored before the card can be sent, and the card must be received
 * before a page address is handed out. The second half follows the chain of single-use passes:
 * opening the page spends the address and yields a form token, and each submitted form spends its
 * token. The steps share one card and one clock, so their order matters.
 */
import { expect, test } from 'vitest';
import { addDemoCard } from '../demoCardForTests';
import { openCards } from '../forTests';

/** In hours, the unit of `passHours`. */
const minute = 1 / 60;

test('delivers a card and sets its PIN on a single-use page', async () => {
  const setup = await openCards();
  const { app, ask, confirm, passHours } = setup;
  const card = addDemoCard(setup, 'NORMAL');
  const { id: card_id } = card;
  const postalAddress = { region: 'IE', city: 'Cork', street: 'Quay', house_number: '4', post_code: 'T12' };
  const address = {
    card_id,
    ...postalAddress,
    cardholder_name: 'ADA BYRON',
    contact_number: '+353851234567',
  };
  const changeState = (action: string) => ask('card/physical/change_state', { card_id, action });
  // Each call confirms anew, so every page address comes with its own `txn_id`.
  const openPage = async () => {
    const txn_id = await confirm('visa_card_set_pin', { card_id });
    return String((await ask(`card/physical/pin_iframe?card_id=${card_id}&txn_id=${txn_id}`)).url);
  };

  await expect(changeState('RECEIVE')).rejects.toThrow('not sent');
  await ask('card/physical/logistic_upsert', address);
  await changeState('SUBMIT');
  // Repeated requests change nothing. Another address is rejected, as the card is on its way.
  expect(await changeState('SUBMIT')).toMatchObject({ logistics_status: 'WAIT_RECEIVE', city: 'Cork' });
  await ask('card/physical/logistic_upsert', address);
  await expect(ask('card/physical/logistic_upsert', { ...address, city: 'Galway' })).rejects.toThrow('way');
  await expect(openPage()).rejects.toThrow('not arrived');
  expect(await changeState('RECEIVE')).toMatchObject({ logistics_status: 'RECEIVED' });

  const { pathname, search } = new URL(await openPage());
  const page = await app.inject(pathname + search);
  expect(page.headers['cache-control']).toBe('no-store');
  // The first request spent the token in the address, so a reload finds no pass.
  expect((await app.inject(pathname + search)).body).toContain('has ended');
  const save = async (html: string, pin: string, again: string) => {
    // The token sits in the form's hidden field. Without a match, the empty string is sent, which
    // `redeemPass` refuses.
    const token = /name="pass" value="(\w+)"/.exec(html)?.[1] ?? '';
    const response = await app.inject({
      method: 'POST',
      url: pathname,
      payload: new URLSearchParams({ pass: token, pin, again }).toString(),
      headers: { 'content-type': 'application/x-www-form-urlencoded' },
    });
    return response.body;
  };
  // The two PINs differ, so the page asks again.
  const secondPage = await save(page.body, '1234', '1243');
  expect(card.pin).toBeUndefined();
  expect(await save(secondPage, '1234', '1234')).toContain('is set');
  expect(card.pin).toBe('1234');
  // The successful save spent this token, so the PIN stays 1234.
  expect(await save(secondPage, '9999', '9999')).toContain('has ended');
  expect(card.pin).toBe('1234');

  const expiredPage = new URL(await openPage());
  // The page expires after five minutes.
  passHours(6 * minute);
  expect((await app.inject(expiredPage.pathname + expiredPage.search)).body).toContain('has ended');
});
