/*
 * Runs deposits, withdrawals, conversions and purchases from request to booking. Requests go
 * through `wallet.ask`, while most balances are read straight from the ledger, so that a response
 * can't hide a wrong booking. Each test gets a newly opened wallet in the shared variable
 * `wallet`. Steps that take time, such as confirmations and approvals, need `passSeconds` before
 * their result can be expected. After each test, the ledger also has to pass its own check.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { uidOf } from '../account/accounts';
import { houseAccount } from '../exchange/ledger';
import { formatMoney, money } from '../exchange/money';
import type { JsonObject } from '../market/wire';
import { openWallet } from './forTests';

/**
 * Set before each test, and read by the helpers below when they are called. The tables of
 * `test.each` are built earlier, so they can't use the wallet or these helpers.
 */
let wallet: Awaited<ReturnType<typeof openWallet>>;
beforeEach(async () => {
  wallet = await openWallet();
});
afterEach(() => {
  // An error here fails a test even if all of its own expectations were met, for example when a
  // booking leaves the ledger inconsistent.
  const problems = wallet.exchange.ledger.check();
  if (problems.length) throw new Error(problems.join('\n'));
});

const [demo, friend] = ['10000001', '10000002'];
/**
 * Returns the amount as a bigint, to be compared with `money(...)` or shown by `formatMoney`. Only
 * the spot account counts, so coins held for a pending withdrawal are already missing here.
 */
const free = (coin: string, userId = demo) => wallet.exchange.ledger.balance(`${userId}/spot`, coin);

const address = `T${'a'.repeat(33)}`;
/**
 * A request that is accepted as it is. Tests override single fields to break or vary one thing at
 * a time.
 */
const withdrawalRequest = { code: 'USDT_TRC20', address, tag: '', amount: '50.5' };

/**
 * Confirms exactly the object that it sends, because the details of a withdrawal must equal those
 * of its verification. Each call gets a new verification, as one can't be used twice.
 */
const withdraw = async (request: object) =>
  wallet.ask('walletApiHost/withdraw/', { ...request, txn_id: await wallet.confirm(request) });
const recordsOf = async (query = '') => {
  const { transactions } = await wallet.ask(`walletApiHost/transactions/?code=&start_time=0${query}`);
  return transactions as JsonObject[];
};
/**
 * Relies on the newest record being first. The result is undefined if there are no records.
 */
const latestRecord = async () => (await recordsOf())[0];

test('balances match the ledger, and the older response has the same total', async () => {
  const balances = await wallet.ask('balanceApiHostV2/balances_full');
  // The older response has another structure, so only its total is compared.
  const olderBalances = await wallet.ask('balanceApiHost/balances_full/');
  const byCoin = (await wallet.ask('balanceApiHostV2/balances_full/coins')) as {
    bot_account: { detail: { list: JsonObject[]; total_in_usdt: string }[] };
  };
  const { bot_account, total_in_usdt } = balances as {
    total_in_usdt: string;
    bot_account: { total_in_usdt: string; detail: { type: string; list: JsonObject[] }[] };
  };
  const spot = bot_account.detail.find(({ type }) => type === 'spot')?.list ?? [];
  for (const { coin, free: displayedBalance } of spot)
    expect(displayedBalance).toBe(formatMoney(free(String(coin))));
  expect(olderBalances.total).toMatchObject({ total_in_usd: total_in_usdt });

  // The futures account is not part of `bot_account`.
  const amountsByCoin = new Map<string, bigint>();
  // A coin can be in several ledger accounts of the user, so their amounts are added up before the
  // comparison.
  for (const { ledgerAccount, coin, amount } of wallet.exchange.ledger.holdingsOf(demo))
    if (ledgerAccount !== `${demo}/trader`) amountsByCoin.set(coin, (amountsByCoin.get(coin) ?? 0n) + amount);
  const [section] = byCoin.bot_account.detail;
  // The response may list further coins, but each coin from the ledger must appear with its exact
  // sum.
  expect(section?.list.map(({ coin, assets }) => [coin, assets])).toEqual(
    expect.arrayContaining([...amountsByCoin].map(([coin, amount]) => [coin, formatMoney(amount)])),
  );
});

test('a deposit is confirmed block by block, and credited once', async () => {
  const balanceBefore = free('USDT');
  await wallet.ask('sandbox/wallet/deposit', { code: 'USDT_TRC20', amount: '250.000001' });
  const progress = [];
  // Each round reads the state before time passes, so the seven entries show the state after 0, 10
  // and up to 60 seconds. The fifth confirmation comes after 50 seconds, the credit only with the
  // next block.
  for (let block = 0; block < 7; block += 1) {
    const { status, confirmations } = (await latestRecord()) ?? {};
    progress.push(`${String(status)} ${String(confirmations)} ${formatMoney(free('USDT') - balanceBefore)}`);
    // Time of one block.
    wallet.passSeconds(10);
  }
  // Status, confirmations and credited amount after each block.
  expect(progress).toEqual([
    'NOTIFIED 0 0',
    'NOTIFIED 1 0',
    'NOTIFIED 2 0',
    'NOTIFIED 3 0',
    'NOTIFIED 4 0',
    'RECEIVED 5 0',
    'CONFIRMED 5 250.000001',
  ]);
  const { today_deposit_withdraw } = await wallet.ask('balanceApiHost/balances_stat/');
  // USDT counts as one dollar here, so the statistic shows the deposited amount. A second credit
  // would double it.
  expect(today_deposit_withdraw).toMatchObject({ deposit_in_usd: '250.000001' });
});

test('a withdrawal must match its verification, and is executed only once', async () => {
  const balanceBefore = free('USDT');
  const request = { ...withdrawalRequest, client_order_id: 'mine' };
  const txn_id = await wallet.confirm(request);
  // Keeps the same `txn_id` whatever `change` contains, so that the request can differ from what
  // was confirmed.
  const send = (change = {}) => wallet.ask('walletApiHost/withdraw/', { ...request, ...change, txn_id });
  await expect(send({ amount: '51' })).rejects.toThrow('not what was confirmed');
  // The rejected attempt has not used up the verification: the same `txn_id` still works with the
  // right amount.
  const { id } = await send();
  expect(await send()).toMatchObject({ id });
  // A new verification doesn't repeat the withdrawal, as it has the same `client_order_id`.
  expect(await withdraw(request)).toMatchObject({ id });
  // Three requests were accepted, but only one was charged. The fee of 1 is part of the 50.5 and
  // not added to it.
  expect(balanceBefore - free('USDT')).toBe(money('50.5'));
  expect(await latestRecord()).toMatchObject({ id, status: 'APPLIED', client_order_id: 'mine' });
  wallet.passSeconds(600);
  // Ten minutes are enough for the approval and the transfer. The transaction id exists by then,
  // but its value isn't predictable, so only its form is checked.
  expect(await latestRecord()).toMatchObject({
    status: 'FINISHED',
    fee: { cost: '1' },
    txid: expect.stringMatching(/^\w{64}$/),
  });
  // The ledger account that held the coins until then is empty.
  expect(wallet.exchange.ledger.coinsOf(`${demo}/withdrawal/${String(id)}`)).toEqual([]);
});

test('a withdrawal can be canceled before its approval', async () => {
  const balanceBefore = free('USDT');
  const cancel = (id: unknown) => wallet.ask(`walletApiHost/withdraw/${String(id)}/`, undefined, 'DELETE');
  // Canceled before any time passes, so the whole amount comes back, including the fee.
  await cancel((await withdraw(withdrawalRequest)).id);
  expect(free('USDT')).toBe(balanceBefore);
  const { id } = await withdraw(withdrawalRequest);
  // The withdrawal is approved after ten seconds.
  wallet.passSeconds(10);
  await expect(cancel(id)).rejects.toThrow('TAPI_WALLET_INVALID_OPERATION');
  // An unknown id gets an error of its own, different from that for a withdrawal that is too late
  // to cancel.
  await expect(cancel('1')).rejects.toThrow('TAPI_WALLET_RECORD_NOT_EXIST');
});

// "RARUDA_REJECTED" means rejected by the wallet, "TR_EXCEPTION" by the travel rule.
test.each(['REJECTED', 'FAILED', 'RARUDA_REJECTED', 'TR_EXCEPTION'])(
  'a withdrawal that ends as %s returns the money',
  async (end) => {
    const balanceBefore = free('USDT');
    // Sets the outcome before the withdrawal is sent. The same word is then expected as the status
    // of the record.
    await wallet.ask('sandbox/wallet/withdrawals', { end, reason: 'systemBusy' });
    await withdraw(withdrawalRequest);
    wallet.passSeconds(60);
    expect(await latestRecord()).toMatchObject({ status: end, reason: 'systemBusy' });
    // The full 50.5 is back, so a failed withdrawal doesn't cost the network fee either.
    expect(free('USDT')).toBe(balanceBefore);
  },
);

test('a transfer by user id has no fee, one by address costs the network fee', async () => {
  const balanceBefore = free('USDT', friend);
  const query = `code=USDT_TRC20&uid=${uidOf(friend)}`;
  // The demo user looks up the deposit address of the friend. A withdrawal to it stays within the
  // exchange, but is still charged like any other by address.
  const { address: friendAddress } = await wallet.ask(`walletApiHost/user_deposit_address/?${query}`);
  await withdraw({ code: 'USDT_TRC20', uid: uidOf(friend), amount: '20' });
  await withdraw({ ...withdrawalRequest, address: friendAddress, amount: '30' });
  wallet.passSeconds(60);
  // 20 without a fee, and 30 minus the network fee of 1.
  expect(formatMoney(free('USDT', friend) - balanceBefore)).toBe('49');
  const { transactions } = await wallet.askAsFriend('walletApiHost/transactions/?start_time=0');
  // Newest first. `toMatchObject` also compares the length of arrays, so a further record would
  // fail the test. Both transfers count as internal, the one by address as well.
  expect(transactions).toMatchObject([
    { type: 'deposit', internal: true, amount: '29' },
    { type: 'deposit', internal: true, amount: '20' },
    // From the demo history.
    { type: 'deposit', internal: false, amount: '1500' },
  ]);
  const { list } = await wallet.ask('balanceApiHostV2/coin/journal?coin=USDT');
  // The journal splits the withdrawal of 30 into 29 for the receiver and 1 for the fee. The
  // transfer by user id has no fee entry.
  expect((list as JsonObject[]).slice(0, 3)).toMatchObject([
    { biz_type: 'withdrawal', amount: '-29' },
    { biz_type: 'withdrawal_fee', amount: '-1' },
    { biz_type: 'withdrawal', amount: '-20' },
  ]);
});

test('the history contains only deposits of the user', async () => {
  // The journal of the ledger tells which deposits were really booked to the spot account. Coin
  // and amount are joined to one text, so that both must match in the same booking.
  const bookedDeposits = wallet.exchange.ledger.journal
    .filter(({ why, to }) => why === 'deposit' && to === `${demo}/spot`)
    .map(({ coin, amount }) => `${coin} ${formatMoney(amount)}`);
  const confirmedDeposits = (await recordsOf()).filter(({ status }) => status === 'CONFIRMED');
  // Without this, an empty history would pass, as the loop would have nothing to check.
  expect(confirmedDeposits.length).toBeGreaterThan(0);
  for (const { coin, amount } of confirmedDeposits)
    expect(bookedDeposits).toContain(`${String(coin)} ${String(amount)}`);
});

// Each row has a title, the changed fields and a part of the expected error. The DOGE row also
// brings an address for its chain, so that the balance is what fails and not the address.
test.each([
  ['an address of another chain', { address: `0x${'a'.repeat(40)}` }, 'ADDRESS_INVALID'],
  // Ten times the network fee of 1.
  ['an amount below the minimum', { amount: '9.99' }, 'AMOUNT_TOO_SMALL'],
  ['too many decimals', { amount: '20.0000001' }, 'PARAMETER_ERROR'],
  ['an amount with a comma', { amount: '1.234,5' }, 'PARAMETER_ERROR'],
  ['an amount above the quota', { amount: '500001' }, 'QUOTA_EXCEEDED'],
  ['a closed chain', { code: 'USDC_SOL' }, 'WITHDRAW_CLOSED'],
  ['an unknown user', { uid: '1' }, 'RECEIVER_INVALID'],
  ['their own account', { uid: uidOf(demo) }, 'RECEIVER_INVALID'],
  [
    'more than the balance',
    { code: 'DOGE_DOGE', address: `D${'a'.repeat(33)}`, amount: '100' },
    'insufficient',
  ],
])('rejects a withdrawal with %s, without a charge', async (_, change, message) => {
  // Both coins are read because the last row withdraws DOGE, while most others withdraw USDT.
  const balanceBefore = [free('USDT'), free('DOGE')];
  await expect(withdraw({ ...withdrawalRequest, ...change })).rejects.toThrow(message);
  expect([free('USDT'), free('DOGE')]).toEqual(balanceBefore);
});

test('a verification is valid once, for the verified action only', async () => {
  const save = async (txn_id: unknown) =>
    wallet.ask('walletApiHost/add_address/', {
      code: withdrawalRequest.code,
      address,
      memo: '',
      tag: 'Mine',
      txn_id,
    });
  // The details are those of a valid withdrawal and only the action differs. Neither the address
  // book nor the withdrawal may accept it.
  const giftTxnId = await wallet.confirm(withdrawalRequest, 'gift_box_send');
  await expect(save(giftTxnId)).rejects.toThrow('invalid transaction');
  await expect(
    wallet.ask('walletApiHost/withdraw/', { ...withdrawalRequest, txn_id: giftTxnId }),
  ).rejects.toThrow('invalid transaction');
  // Changes of the address book require the verification of a withdrawal, but its details don't have to match.
  const withdrawalTxnId = await wallet.confirm({});
  await save(withdrawalTxnId);
  // The first call has used up the verification. A used one gets the same error as one for another
  // action.
  await expect(save(withdrawalTxnId)).rejects.toThrow('invalid transaction');
});

test('with the address whitelist enabled, withdrawals only go to trusted addresses', async () => {
  // Gets a new verification for each change. It can confirm an empty object, since changes of the
  // address book don't compare the details.
  const change = async (path: string, body: object) =>
    wallet.ask(`walletApiHost/${path}/`, { ...body, txn_id: await wallet.confirm({}) });
  const entry = { code: withdrawalRequest.code, address, memo: '', tag: 'My wallet' };
  // Sent without a `txn_id`: even a new entry in the address book needs a verification.
  await expect(wallet.ask('walletApiHost/add_address/', entry)).rejects.toThrow('invalid transaction');
  const { address_id } = await change('add_address', entry);
  await change('modify_user_whitelist_status', { modify_status: true });
  // Being in the address book is not enough. The entry has to be marked as trusted, which the next
  // step does.
  await expect(withdraw(withdrawalRequest)).rejects.toThrow('NOT_WHITE');
  await change('modify_address_status', { address_id, modify_status: true });
  await withdraw(withdrawalRequest);
});

const beneficiary = { target_name_en: 'Ann Lee', target_name_local: '' };
const beneficiary_exchange = { vasp_name: 'Arbona' };
// 51007: no names, 52000: an exchange that doesn't support the rule, 52001: an invalid name.
test.each([
  [{}, 51007],
  [{ beneficiary, beneficiary_exchange: { vasp_name: 'Silent Harbour' } }, 52000],
  [{ beneficiary: { target_name_en: '7' }, beneficiary_exchange }, 52001],
])('under the travel rule, rejects a large withdrawal with %j with the code %i', async (names, code) => {
  await wallet.ask('sandbox/wallet/state', { travel_rule: true });
  // The rule applies to transfers of 700 dollars or more.
  await withdraw(withdrawalRequest);
  // Exactly the limit, with USDT at one dollar. The 50.5 USDT above are below it and need no
  // names.
  const largeWithdrawal = { ...withdrawalRequest, amount: '700' };
  await expect(withdraw({ ...largeWithdrawal, ...names })).rejects.toThrow(String(code));
  // The same amount passes with valid names, so the rejection was due to the names alone.
  await withdraw({ ...largeWithdrawal, beneficiary, beneficiary_exchange });
  // No other exchange receives it.
  const ownWallet = wallet.exchange.onchain.walletOf(demo);
  // Again 700 dollars, but without names: the rule doesn't ask for them if the address is the
  // user's own on-chain wallet.
  await withdraw({ ...largeWithdrawal, code: 'USDT_ERC20', address: ownWallet });
});

test('under the travel rule, a large deposit is credited after the user has entered their name', async () => {
  const balanceBefore = free('BTC');
  await wallet.ask('sandbox/wallet/state', { travel_rule: true });
  await wallet.ask('sandbox/wallet/deposit', { code: 'BTC_BTC', amount: '0.1' });
  wallet.passSeconds(600);
  // Ten minutes have passed, yet the deposit waits for the name instead of being credited.
  expect(await latestRecord()).toMatchObject({ status: 'TR_IRREGULAR' });
  expect(free('BTC')).toBe(balanceBefore);
  await wallet.ask('walletApiHost/travel_rule/name/', { first_name_en: 'Ann', last_name_en: 'Lee' });
  // Entering the name credits the deposit at once, without any more time passing.
  expect(free('BTC') - balanceBefore).toBe(money('0.1'));
});

test('converts small balances at the displayed price', async () => {
  const balanceBefore = free('USDT');
  const path = 'balanceApiHostV2/convert/small_balances';
  // Without a body, this path lists the balances that can be converted. With a body, it converts
  // them.
  const { list } = (await wallet.ask(path)) as { list: JsonObject[] };
  const coins = list.map(({ coin }) => coin);
  // The demo user's balances below ten dollars.
  expect(coins).toEqual(['DOGE', 'LINK']);
  const request = { coins, target: 'USDT', client_order_id: '1' };
  const { received } = await wallet.ask(path, request);
  // A repetition with the same `client_order_id`. If it converted again, it would fail for lack of
  // coins, or the gain would exceed `received`.
  await wallet.ask(path, request);
  expect(formatMoney(free('USDT') - balanceBefore)).toBe(received);
  expect(free('DOGE')).toBe(0n);
  // Nothing is left to convert.
  await expect(wallet.ask(path, { ...request, client_order_id: '2' })).rejects.toThrow(
    'TAPI_TRADE_AMOUNT_FILTER_DENIED',
  );
  const sale = { side: 'sell', quote_coin: 'USDT' };
  // One sale for each of the two coins, and none for the repeated or the rejected request.
  expect(await wallet.ask('balanceApiHostV2/convert/records')).toMatchObject({
    list: [sale, sale],
  });
});

test('frozen coins are released after the questionnaire', async () => {
  const balanceBefore = free('USDT');
  const { id } = await wallet.ask('sandbox/wallet/freeze', { coin: 'USDT', amount: '20' });
  expect(balanceBefore - free('USDT')).toBe(money('20'));
  const submit = (answers: object) =>
    wallet.ask('balanceApiHostV2/frozen/questionnaire/submit', { id, answers });
  // An incomplete questionnaire is rejected with the name of the open question. The user can then
  // submit it again for the same `id`.
  await expect(submit({ origin: 'own' })).rejects.toThrow('no answer to story');
  await submit({ origin: 'own', story: 'Savings' });
  // The review takes 20 seconds.
  wallet.passSeconds(20);
  expect(free('USDT')).toBe(balanceBefore);
});

test('the cost price is the average of all deposits, until the user changes it', async () => {
  const { ledger, market, events } = wallet.exchange;
  const cost = async () => (await wallet.ask('balanceApiHostV2/coin/journal/overview?coin=ADA')).cost_price;
  const pair = market.find('ADA/USDT')!;
  // Rounds to the decimals of the pair before converting to money, as the expected cost prices
  // must match to the last digit.
  const price = () => money(market.price(pair, events.now()).toFixed(pair.decimals));
  const firstPrice = price();
  // The first ADA of the demo user.
  ledger.move(houseAccount, `${demo}/spot`, 'ADA', money('1'), 'deposit');
  // A day lies between the deposits, so that they can be valued at different prices.
  wallet.passSeconds(86_400);
  const secondPrice = price();
  ledger.move(houseAccount, `${demo}/spot`, 'ADA', money('3'), 'deposit');
  // Weighted by amount: prices of 0.40 and 0.44 would give (0.40 + 3 * 0.44) / 4 = 0.43. Division
  // of bigints drops the remainder.
  const average = formatMoney((firstPrice + 3n * secondPrice) / 4n);
  expect(await cost()).toBe(average);
  // Newest first. Each entry shows the cost price after it was booked, so the older one still has
  // the first price.
  expect(await wallet.ask('balanceApiHostV2/coin/journal?coin=ADA')).toMatchObject({
    list: [
      { amount: '3', cost_price: average },
      { amount: '1', cost_price: formatMoney(firstPrice) },
    ],
  });
  await wallet.ask('balanceApiHostV2/coin/journal/change', { coin: 'ADA', cost_price: '2' });
  // Changes are processed after five seconds.
  wallet.passSeconds(5);
  expect(await cost()).toBe('2');
});

// The last digits of the card number determine the result.
test.each([
  ['4242424242424242', 'success'],
  ['5555555555550002', 'abnormal'],
  ['4242424242420003', 'timeout'],
  ['4242424242420004', 'pending'],
])('a purchase with card %s ends as %s, and only successful ones are credited', async (number, status) => {
  const { url } = await wallet.ask('fiatUnionHost/card/bind', { platform: 'web', name: 'Ann Lee' });
  // Opening the page with fields submits its form. This ends the page, so opening it again no
  // longer offers the form.
  expect(await wallet.open(String(url), { number, expiry: '12/30' })).toBe('The card is added');
  expect(await wallet.open(String(url))).toBe('This page has ended');
  const { list } = (await wallet.ask('fiatUnionHost/card/list')) as { list: JsonObject[] };
  const balanceBefore = free('ADA');
  const order = {
    card_id: list[0]?.card_id,
    amount: '100',
    fiat: 'USD',
    coin: 'ADA',
    client_order_id: '1',
  };
  const { order_id, coin_amount } = await wallet.ask('fiatUnionHost/card/orders', order);
  // A repetition with the same `client_order_id` must not buy twice. The balance below would
  // otherwise grow by two amounts.
  await wallet.ask('fiatUnionHost/card/orders', order);
  wallet.passSeconds(60);
  expect(await wallet.ask(`fiatUnionHost/card/orders/${String(order_id)}`)).toMatchObject({ status });
  // The order states a `coin_amount` in each case, but only a successful one is paid out.
  expect(formatMoney(free('ADA') - balanceBefore)).toBe(status === 'success' ? coin_amount : '0');
  const { cost_price } = await wallet.ask('balanceApiHostV2/coin/journal/overview?coin=ADA');
  // The cost price includes the fee, so all coins together cost the paid 100 dollars.
  expect(Number(cost_price) * Number(coin_amount)).toBeCloseTo(status === 'success' ? 100 : 0);
});

test.each([
  ['pay', 'success'],
  ['cancel', 'failed'],
])('if the user chooses to %s, a bank transfer ends as %s', async (choice, status) => {
  const balanceBefore = free('USDT');
  const path = 'walletApiHost/fbo/alchemypay/deposits/';
  // Without `force`, a second pending order with the same currency and amount is rejected.
  const request = { fiat_amount: '200', fiat_coin: 'EUR', force: false };
  const { url, amount } = await wallet.ask(path, { ...request, client_order_id: '1' });
  // Same currency and amount as the pending order. The next request shows that another currency is
  // enough to make it acceptable.
  await expect(wallet.ask(path, { ...request, client_order_id: '2' })).rejects.toThrow('FBO_ORDER_EXIST');
  await wallet.ask(path, { ...request, fiat_coin: 'USD', client_order_id: '3' });
  // The choice is made on the page of the first order, so the one in USD stays pending.
  await wallet.open(String(url), { choice });
  wallet.passSeconds(60);
  // Newest first: the order in USD, then the one in EUR with the chosen result. The rejected
  // request has left no record, as a third one would fail the comparison.
  expect(await wallet.ask(path)).toMatchObject({ records: [{ status: 'pending' }, { status }] });
  expect(formatMoney(free('USDT') - balanceBefore)).toBe(status === 'success' ? amount : '0');
});
