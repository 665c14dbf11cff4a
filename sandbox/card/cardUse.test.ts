/*
 * Exercises the card sandbox from end to end: approvals, delivery and PIN, file transfer, daily
 * profit, rebates and lounge passes. A fresh issuer is opened before each test, so cards, ledger
 * and clock aren't shared between tests. Tests add cards directly to the issuer's records, fund
 * them from the house account where a balance matters, and then act through requests with `ask` or
 * `app.inject`. `passHours` moves the clock, which ends requests and pages, settles payments and
 * pays profit, so the order of steps within a test matters. Where a step needs a verification,
 * `confirm` supplies it first.
 */
import { createCipheriv, createDecipheriv, generateKeyPairSync } from 'node:crypto';
import forge from 'node-forge';
import { beforeEach, expect, test } from 'vitest';
import { friendId } from '../account/accounts';
import { demoAccount, demoUserId } from '../core/demoAccount';
import { houseAccount } from '../exchange/ledger';
import { formatMoney, money } from '../exchange/money';
import { type JsonObject, jsonObjectsIn } from '../market/wire';
import { cardAccountOf, cardCoin, heldAccountOf, type NewCard } from './cards/cards';
import { storeFile } from './files/sensitiveFiles';
import { openCards } from './forTests';

// In hours, the unit of `passHours`.
const day = 24;
const minute = 1 / 60;

const createSetup = async () => {
  const issuer = await openCards();
  // Adds an active card of the demo user by default. `details` is spread last, so a test can
  // replace any default, such as the owner or the points.
  const addCard = (type: NewCard['type'], details: Partial<NewCard> = {}) =>
    issuer.exchange.cards.add({
      type,
      ownerId: demoUserId,
      holder: 'ADA BYRON',
      phone: '+353851234567',
      ...details,
    });
  return { ...issuer, addCard };
};
/**
 * Replaced before each test, so tests must read it in their own body. Destructured at the top
 * level, it would still be undefined.
 */
let setup: Awaited<ReturnType<typeof createSetup>>;
beforeEach(async () => {
  setup = await createSetup();
});

test('keeps the first approval decision and expires unanswered requests', async () => {
  const { exchange, ask, simulate, passHours, addCard } = setup;
  const card = addCard('NORMAL');
  // New cards start with an empty balance. 500 USDT leaves room for all three payments of 42.5
  // EUR.
  exchange.ledger.move(houseAccount, cardAccountOf(card), cardCoin, money('500'), 'deposit');
  /** Pays with a card that asks for approval. Returns the id of the approval request. */
  const buy = async ({ id: card_id }: { id: string }) =>
    (await simulate('ask', { card_id, merchant: 'Harbour Books', amount: '42.5', currency: 'EUR' })).id;
  // Array elements are awaited from left to right, so the three requests are made one after
  // another. They are identical except for their ids.
  const [approved, rejected, unanswered] = [await buy(card), await buy(card), await buy(card)];
  const commit = (id: unknown, status: string) => ask('card/verify/commit', { id, status });
  const count = async () => (await ask(`card/verify/pending_count?card_id=${card.id}`)).count;

  expect(await count()).toBe(3);
  expect(await commit(approved, 'PASS')).toMatchObject({ status: 'PASS', amount: '42.5', currency: 'EUR' });
  // A later answer isn't an error: the reply repeats the decision that stands, so a repeated tap
  // in the app is harmless.
  expect(await commit(approved, 'REJECT')).toMatchObject({ status: 'PASS' });
  expect(await commit(rejected, 'REJECT')).toMatchObject({ status: 'REJECT' });
  // Both decided requests have left the count, whichever way they were decided.
  expect(await count()).toBe(1);
  // Approval requests expire after five minutes.
  passHours(6 * minute);
  // The late "PASS" is answered with the timeout instead of an error, and must not start a
  // payment.
  expect(await commit(unanswered, 'PASS')).toMatchObject({ status: 'TIMEOUT' });
  // `toMatchObject` also compares the length of an array, so this proves there is exactly one
  // payment: the approved one. Neither the rejection, the timeout nor the second answer added
  // another. It is still held, as only six minutes have passed and settling takes an hour.
  expect(exchange.shops.paymentsOf([card])).toMatchObject([{ merchant: 'Harbour Books', state: 'held' }]);

  // Approval requests are hidden from other issuers and other users.
  await expect(ask(`master_card/verify/detail?id=${String(approved)}`)).rejects.toThrow('unknown request');
  // The friend owns this card, while `commit` asks as the demo user. The error is the same as for
  // an id that doesn't exist, so it doesn't reveal that the request does.
  const foreignRequest = await buy(addCard('NORMAL', { ownerId: friendId }));
  await expect(commit(foreignRequest, 'PASS')).rejects.toThrow('unknown request');
});

test('only the first choice of an approval method needs no verification', async () => {
  const { ask, confirm, addCard } = setup;
  const { id: card_id } = addCard('NORMAL');
  expect(await ask(`card/verify/query?card_id=${card_id}`)).toEqual({});
  // "OOB": in the app. "SMS_OTP": with a code from a text message.
  await ask('card/verify/method_no2fa', { card_id, method: 'OOB' });
  // The route without verification works only while no method is chosen. Otherwise a stolen
  // session could move approvals to another channel.
  await expect(ask('card/verify/method_no2fa', { card_id, method: 'SMS_OTP' })).rejects.toThrow('proof');
  // The verification names the same card and method as the change that follows, and its `txn_id`
  // is the proof that the first route lacks.
  const txn_id = await confirm('visa_card_change_2fa_type', { card_id, method: 'SMS_OTP' });
  await ask('card/verify/method', { card_id, method: 'SMS_OTP', txn_id });
  expect(await ask(`card/verify/query?card_id=${card_id}`)).toEqual({ method: 'SMS_OTP' });
});

test('delivers a card and sets its PIN on a single-use page', async () => {
  const { app, ask, confirm, passHours, addCard } = setup;
  const card = addCard('NORMAL');
  const { id: card_id } = card;
  const postalAddress = { region: 'IE', city: 'Cork', street: 'Quay', house_number: '4', post_code: 'T12' };
  const address = {
    card_id,
    ...postalAddress,
    cardholder_name: 'ADA BYRON',
    contact_number: '+353851234567',
  };
  const changeState = (action: string) => ask('card/physical/change_state', { card_id, action });
  // Requests a new page address with its own verification. Opening the page is left to the caller,
  // as the address works only once.
  const openPage = async () => {
    const txn_id = await confirm('visa_card_set_pin', { card_id });
    return String((await ask(`card/physical/pin_iframe?card_id=${card_id}&txn_id=${txn_id}`)).url);
  };

  // The delivery steps have a fixed order: save an address, "SUBMIT", then "RECEIVE". Skipping
  // ahead is rejected.
  await expect(changeState('RECEIVE')).rejects.toThrow('not sent');
  await ask('card/physical/logistic_upsert', address);
  await changeState('SUBMIT');
  // Repeated requests change nothing. Another address is rejected, as the card is on its way.
  expect(await changeState('SUBMIT')).toMatchObject({ logistics_status: 'WAIT_RECEIVE', city: 'Cork' });
  // The same address is accepted even after sending, so an app that lost the response can simply
  // repeat its request.
  await ask('card/physical/logistic_upsert', address);
  await expect(ask('card/physical/logistic_upsert', { ...address, city: 'Galway' })).rejects.toThrow('way');
  // Having a verification isn't enough: the PIN page also needs a card that was received.
  await expect(openPage()).rejects.toThrow('not arrived');
  expect(await changeState('RECEIVE')).toMatchObject({ logistics_status: 'RECEIVED' });

  const { pathname, search } = new URL(await openPage());
  // This first visit uses up the address. The HTML is kept because the form's pass, needed for
  // saving, can't be loaded again.
  const page = await app.inject(pathname + search);
  expect(page.headers['cache-control']).toBe('no-store');
  expect((await app.inject(pathname + search)).body).toContain('has ended');
  const save = async (html: string, pin: string, again: string) => {
    // The form carries its own pass in a field called `pass`, separate from the address. Each
    // answer that asks again contains the pass for the next attempt, so `save` reads it from the
    // HTML it is given.
    const token = /name="pass" value="(\w+)"/.exec(html)?.[1] ?? '';
    // Posts to the path without the query, so the form's pass alone identifies the attempt.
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
  // `card` is the very object in the issuer's records, so its fields show what the server stored.
  expect(card.pin).toBeUndefined();
  expect(await save(secondPage, '1234', '1234')).toContain('is set');
  expect(card.pin).toBe('1234');
  // The successful save has used up the second page's pass, so sending the form again can't
  // replace the PIN.
  expect(await save(secondPage, '9999', '9999')).toContain('has ended');
  expect(card.pin).toBe('1234');

  // This address is never visited. Only the passing of time can end it.
  const expiredPage = new URL(await openPage());
  // The page expires after five minutes.
  passHours(6 * minute);
  expect((await app.inject(expiredPage.pathname + expiredPage.search)).body).toContain('has ended');
});

test('transfers a document encrypted, through single-use addresses and only for its owner', async () => {
  const { app, ask, passHours } = setup;
  const { tradingToken, swapToken, traderToken, awsToken } = demoAccount;
  // Posts as the demo user and returns the body whatever the status, so that tests can also read
  // the `message` of a failure.
  const send = async (path: string, payload: object) => {
    // The server identifies the tokens by their position: access, spot, swap and trader.
    const authorization = `Bearer ${[awsToken, tradingToken, swapToken, traderToken].join('|')}`;
    const url = `/balanceApiHostV2/sensitive_file/${path}`;
    const response = await app.inject({ method: 'POST', url, headers: { authorization }, payload });
    return response.json<{ message: string; data: JsonObject }>();
  };
  // The server creates an AES key for each transfer, and sends it encrypted with the client's RSA key. Files start with their IV.
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 1024 });
  // The bare key in base64, without the header and footer lines of a PEM file.
  const public_key = publicKey.export({ type: 'pkcs1', format: 'der' }).toString('base64');
  const decryptionKey = forge.pki.privateKeyFromPem(
    privateKey.export({ type: 'pkcs1', format: 'pem' }).toString(),
  );
  // forge returns decrypted bytes as a string with one character per byte. "binary" turns them
  // back unchanged, while UTF-8 would turn each byte above 127 into two.
  const decryptKey = (key: unknown) =>
    Buffer.from(decryptionKey.decrypt(forge.util.decode64(String(key)), 'RSAES-PKCS1-V1_5'), 'binary');
  const content = Buffer.from('a receipt of harbour books');
  const iv = Buffer.alloc(16, 7);
  // `app.inject` calls the server without a network, so the path of the full address is enough.
  const pathOf = (url: unknown) => new URL(String(url)).pathname;

  // `content_length` is the size before encryption and without the IV: 26 bytes here.
  const details = { public_key, content_type: 'image/png', content_length: content.length };
  const { data: upload } = await send('pre_upload/', details);
  const { file_key } = upload;
  const askForFile = (key = file_key) => send('url/', { file_key: key, public_key });
  // The key of the file is known before its content arrives. Until the upload succeeds, it counts
  // as missing.
  expect((await askForFile()).message).toContain('no such file');

  const cipher = createCipheriv('aes-256-cfb', decryptKey(upload.key), iv);
  // CFB adds no padding, so the encrypted file has 16 + 26 = 42 bytes. The server can therefore
  // tell a complete upload from its length: 41 bytes, as sent first below, are rejected.
  const encryptedFile = Buffer.concat([iv, cipher.update(content), cipher.final()]);
  // The uploads below depend on their order. The incomplete one must not use up the address, or
  // the whole file after it would get 403 instead of 200.
  const uploadFile = async (payload: Buffer) =>
    (await app.inject({ method: 'PUT', url: pathOf(upload.upload_url), payload })).statusCode;
  // An incomplete file, the whole file, and a second upload to the same address.
  expect([
    await uploadFile(encryptedFile.subarray(1)),
    await uploadFile(encryptedFile),
    await uploadFile(encryptedFile),
  ]).toEqual([400, 200, 403]);

  // Stored directly for the friend, without an upload, so that a real file of another user exists.
  const friendsFileKey = storeFile(setup.world, friendId, content);
  expect((await askForFile(friendsFileKey)).message).toContain('no such file');
  // The demo user has made payments before.
  const [payment] = jsonObjectsIn((await ask('card/transactions?tx_type=PAYMENT&status=SUCCESS')).records);
  // Attaches a file as the receipt of an earlier payment. It takes any key, to try both a foreign
  // file and the user's own.
  const attach = (key: unknown) =>
    ask('v1/transaction/reim_voucher/save', {
      tx_id: payment?.tx_id,
      op_type: 'ALL_SAVE',
      reimb_voucher_remark: '',
      reimb_voucher_file: [{ file_key: key, file_name: 'receipt.png' }],
    });
  await expect(attach(friendsFileKey)).rejects.toThrow('not your files');
  await attach(file_key);
  // The download comes with a key of its own, encrypted for the same RSA key. The upload's key
  // isn't used again.
  const { key, download_url } = (await askForFile()).data;
  const downloaded = await app.inject(pathOf(download_url));
  // The first 16 bytes are the IV and the rest is the content, the same layout as in the upload.
  const decipher = createDecipheriv('aes-256-cfb', decryptKey(key), downloaded.rawPayload.subarray(0, 16));
  // `final` isn't needed: CFB works like a stream, so `update` already returns every byte.
  expect(decipher.update(downloaded.rawPayload.subarray(16)).toString()).toBe(content.toString());
  expect((await app.inject(pathOf(download_url))).statusCode).toBe(403);
  // Taken but not used, so that the refusal below can only come from its age.
  const expiredPath = pathOf((await askForFile()).data.download_url);
  // The address expires after five minutes.
  passHours(6 * minute);
  expect((await app.inject(expiredPath)).statusCode).toBe(403);
});

test('a VIP card keeps its higher rate until the month ends', async () => {
  const { exchange, askAsFriend } = setup;
  // Its payments of more than 100 USDT in May.
  const [card] = exchange.cards.ownedBy(friendId);
  const { records } = await askAsFriend(`card/profit_history?card_id=${card?.id}`);
  // Records come newest first, and the sandbox starts on 1 June, so these ten are from the end of
  // May. 0.07 is above the 0.06 that a VIP card starts with.
  expect(
    jsonObjectsIn(records)
      .slice(0, 10)
      .map(({ apr }) => apr),
  ).toEqual(Array(10).fill('0.07'));
});

test('pays daily profit on the balance, at a rate that rises with VIP payments', async () => {
  const { exchange, ask, passHours, addCard } = setup;
  const card = addCard('VIP');
  const { ledger } = exchange;
  // A round example: 3,650 × 0.06 / 365 = 0.6 a day.
  ledger.move(houseAccount, cardAccountOf(card), cardCoin, money('3650'), 'deposit');
  // The sandbox starts at noon on 1 June, and pays profit at the end of each day (UTC).
  passHours(day);
  // 3,650 at 6% a year, for one day.
  expect(await ask(`card/profit?card_id=${card.id}`)).toMatchObject({
    total: '0.6',
    yesterday: '0.6',
    apr: '0.06',
    next_time: Date.UTC(2026, 5, 3),
  });
  // A payment takes two moves: from the available to the held balance, then from there to the
  // house. The card keeps 3,650 − 600 = 3,050.
  ledger.move(cardAccountOf(card), heldAccountOf(card), cardCoin, money('600'), 'card_hold');
  ledger.move(heldAccountOf(card), houseAccount, cardCoin, money('600'), 'card_payment');
  // The 600 pass the first two targets but not the third. The first task therefore shows 100
  // rather than 600, and the third shows the full 600 as its progress.
  const { task_list } = await ask('user_task/list?task_template=VIP_APR_TASK');
  // Targets of 100, 500 and 2,000 for this month's payments. `current` stops at the target.
  expect(task_list).toMatchObject([
    { state: 'FINISHED', current: '100' },
    { state: 'FINISHED', apr: '0.08' },
    { state: 'PROCESS', current: '600' },
  ]);
  passHours(day);
  const { records } = await ask(`card/profit_history?card_id=${card.id}`);
  // The new rate applies from the day of the payment. The record of 1 June keeps its 0.06, as
  // profit already paid isn't calculated again.
  expect(records).toMatchObject([
    { date: '2026-06-02', apr: '0.08' },
    { date: '2026-06-01', apr: '0.06', profit: '0.6' },
  ]);
  expect(ledger.check()).toEqual([]);
});

test('a refund takes back its share of the rebate', async () => {
  const { exchange, ask, passHours, addCard } = setup;
  const { ledger, shops } = exchange;
  const card = addCard('MASTER');
  ledger.move(houseAccount, cardAccountOf(card), cardCoin, money('300'), 'deposit');
  // The rebate is 1% of the payment: 2 of 200.
  const payment = shops.buy(card, { merchant: 'Harbour Books', amount: money('200'), currency: 'USD' });
  // Payments settle after an hour.
  passHours(2);
  // Takes back 1% of 50, which is 0.5, and leaves 2 − 0.5 = 1.5.
  shops.refund(payment, money('50'));
  // 1% of the 150 that were not refunded.
  expect(formatMoney(payment.rebate ?? 0n)).toBe('1.5');
  // Without an amount, the rest is refunded: 200 − 50 = 150, which takes back 1.5. The two "IN"
  // records then add up to the 2 paid out.
  shops.refund(payment);
  // "OUT" pays a rebate, and "IN" takes it back.
  expect((await ask(`master_card/rebates?txn_id=${payment.id}`)).records).toMatchObject([
    { side: 'IN', rebate: '1.5' },
    { side: 'IN', rebate: '0.5' },
    { side: 'OUT', rebate: '2' },
  ]);
  expect(ledger.check()).toEqual([]);
});

test('redeems a lounge pass once and shows its code only after a recent verification', async () => {
  const { ask, confirm, passHours, addCard } = setup;
  const card = addCard('VIP', { points: 150 });
  const redeem = (id: string) =>
    ask('card/equity/redeem', { equity_id: 'PRIORITY_PASS', client_order_id: id });
  // Sends no `txn_id`, unlike the PIN page. The server itself looks for a recent verification for
  // this benefit.
  const showCode = () => ask('card/equity/redeem_detail', { equity_id: 'PRIORITY_PASS' });

  expect(await redeem('a')).toMatchObject({ cur_exchange_times: 1 });
  // The same `client_order_id` marks this as a repetition. With 'b', below, it is a new order, and
  // the remaining 50 points don't cover it.
  await redeem('a');
  // The pass costs 100 points. The repeated request isn't charged.
  expect(card.points).toBe(50);
  await expect(redeem('b')).rejects.toThrow('not enough points');

  await expect(showCode()).rejects.toThrow('invalid transaction');
  // A verification counts only for the benefit that it names.
  await confirm('visa_card_view_rewards', { equity_id: 'ANOTHER' });
  await expect(showCode()).rejects.toThrow('invalid transaction');
  await confirm('visa_card_view_rewards', { equity_id: 'PRIORITY_PASS' });
  expect((await showCode()).redeem_code).toMatch(/^VP-\w{12}$/);
  // Showing the code has consumed the verification, so each view needs a new one.
  await expect(showCode()).rejects.toThrow('invalid transaction');
  await confirm('visa_card_view_rewards', { equity_id: 'PRIORITY_PASS' });
  // The verification counts as recent for five minutes.
  passHours(6 * minute);
  await expect(showCode()).rejects.toThrow('invalid transaction');
});
