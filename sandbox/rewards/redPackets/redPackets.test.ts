/*
 * Tests red packets from sending to expiry, mostly by comparing responses with the balances in the
 * simulated ledger. In most tests a packet is verified and sent as the demo user, opened as a
 * friend or through the sandbox switch, and then checked on both sides of the ledger. Those tests
 * each get a fresh wallet, and the ledger's own check runs after every test. The group at the end
 * sends real HTTP requests to one sandbox that its tests share. Their order matters there: the
 * first expects the initial list of packets, and the second adds a packet and opens another.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { demoAuthHeaders } from '../../contracts/demoAuthHeaders';
import { day } from '../../core/spans';
import { houseAccount } from '../../exchange/ledger';
import { formatMoney, money, sumOf } from '../../exchange/money';
import { memeCoins } from '../../market/coins';
import { type Sandbox, startSandbox } from '../../startSandbox';
import { openWallet } from '../../wallet/forTests';
import { randomShares } from './shares';

/**
 * Replaced before each test. The helpers below read it when they are called, so they only work
 * inside tests and hooks.
 */
let wallet: Awaited<ReturnType<typeof openWallet>>;
beforeEach(async () => {
  wallet = await openWallet();
});
// A test whose own assertions pass still fails here if the ledger reports problems.
afterEach(() => {
  const problems = wallet.exchange.ledger.check();
  if (problems.length) throw new Error(problems.join('\n'));
});

const [demo, friend] = ['10000001', '10000002'];
const free = (userId = demo) => wallet.exchange.ledger.balance(`${userId}/spot`, 'USDT');
/**
 * An empty list means that the packet's account holds nothing any more.
 */
const inPacket = (token: unknown) => wallet.exchange.ledger.coinsOf(`packet/${String(token)}`);

/**
 * Valid as it stands, so that tests can override single fields. One day is the shortest period
 * that the endpoint accepts.
 */
const gift = {
  coin: 'USDT',
  total_amount: '50',
  total_count: 5,
  gift_box_type: 'random',
  expiration_period: day,
  wishing: '',
  invitation_code: '',
};
/**
 * Has no leading slash, because the HTTP helpers put one between the origin and the path.
 */
const path = 'walletApiHost/red_packet';
/** Verifies and sends a packet. */
const send = async (packetRequest: object) =>
  wallet.ask(`${path}/send`, {
    ...packetRequest,
    txn_id: await wallet.confirm(packetRequest, 'gift_box_send'),
  });
/**
 * The default for `askAs` is evaluated at each call and so belongs to the current test's wallet.
 */
const receive = (gift_box_token: unknown, askAs = wallet.askAsFriend) =>
  askAs(`${path}/receive`, { gift_box_token });
/** Lets other simulated users open a packet. */
const takeShares = (gift_box_token: unknown, times: number) =>
  wallet.ask('sandbox/red-packets/take', { gift_box_token, times });

// 10,000 is the largest count that can be sent. Even then the minimum shares need only 100 of the
// total, which leaves an amount to distribute at random.
test.each([1, 7, 10_000])(
  'splits the total exactly into %i random shares of at least the minimum',
  (count) => {
    // The total has exactly 8 decimal places, like the shares. With more places, handing out the
    // remainder in whole steps couldn't reach the exact total.
    const [total, minShare] = [money('1234.56789012'), money('0.01')];
    const shares = randomShares(total, count, minShare);
    expect(shares).toHaveLength(count);
    expect(sumOf(shares, (share) => share)).toBe(total);
    expect(shares.every((share) => share >= minShare && share % money('0.00000001') === 0n)).toBe(true);
  },
);

test('sends a packet once and exactly as verified, even after lost responses', async () => {
  const balanceBefore = free();
  const packetRequest = { ...gift, client_order_id: 'mine' };
  const txn_id = await wallet.confirm(packetRequest, 'gift_box_send');
  // Reuses one verification for every attempt, with optional changes to the verified fields.
  const sendVerified = (change = {}) => wallet.ask(`${path}/send`, { ...packetRequest, ...change, txn_id });
  // Changed details are rejected before the verification is consumed, so the next call can still
  // use the same `txn_id`.
  await expect(sendVerified({ total_amount: '51' })).rejects.toThrow('not what was confirmed');
  const { gift_box_token } = await sendVerified();
  expect(await sendVerified()).toEqual({ gift_box_token });
  // A new verification with the same request id.
  expect(await send(packetRequest)).toEqual({ gift_box_token });
  // The new id isn't recognised as a repetition, so the details are compared again and the changed
  // id is noticed.
  await expect(sendVerified({ client_order_id: 'other' })).rejects.toThrow('not what was confirmed');
  // Three requests have succeeded, but 50 USDT were charged once.
  expect(balanceBefore - free()).toBe(money('50'));
  expect(gift_box_token).toMatch(/^[2-9A-HJ-NP-Z]{12}$/);
  const { list } = await wallet.ask(`${path}/records?type=send&limit=1`);
  expect(list).toMatchObject([{ gift_box_token, client_order_id: 'mine', is_own: true }]);
  const detailForFriend = await wallet.askAsFriend(`${path}/detail?gift_box_token=${String(gift_box_token)}`);
  // The sender's own request id must not be shown to other users.
  expect(detailForFriend).not.toHaveProperty('client_order_id');
});

test('gives each user one share and returns the rest when the packet expires', async () => {
  const friendsBalance = free(friend);
  const { gift_box_token } = await send(gift);
  // Two requests, as after a lost response.
  const responses = await Promise.all([receive(gift_box_token), receive(gift_box_token)]);
  // Sorted because either request may be the one that gets the share.
  expect(responses.map(({ result }) => result).toSorted()).toEqual(['duplicated', 'success']);
  const share = free(friend) - friendsBalance;
  expect(share > 0n).toBe(true);
  expect(responses).toMatchObject([
    { gift_box: { own_amount: formatMoney(share), settle_state: 'transferred' } },
    { gift_box: { own_amount: formatMoney(share) } },
  ]);
  // Together with the friend's share, three of the five are now taken, and two remain to be
  // returned.
  await takeShares(gift_box_token, 2);
  // Senders can't open their own packets.
  await expect(receive(gift_box_token, wallet.ask)).rejects.toThrow('40301005');

  // `day` is in milliseconds, so this passes exactly the packet's period.
  wallet.passSeconds(day / 1000);
  expect(inPacket(gift_box_token)).toEqual([]);
  const detail = await wallet.ask(`${path}/detail?gift_box_token=${String(gift_box_token)}`);
  const [received, returned] = [money(String(detail.received_amount)), money(String(detail.returned_amount))];
  // The friend and two other users have received a share.
  expect(detail).toMatchObject({ received_count: 3, settle_state: 'returned' });
  // The shares are random, so only their sum is known in advance.
  expect(received + returned).toBe(money('50'));
  // Counts only this packet, because bots use the same account.
  const packetEntries = wallet.exchange.ledger.journal.filter(({ of }) => of === gift_box_token);
  // Adds what left the demo user's spot account and subtracts what came back. If the three
  // receivers got 30 in total, this is 50 - 20 = 30.
  const cost = sumOf(packetEntries, ({ from, to, amount }) =>
    from === `${demo}/spot` ? amount : to === `${demo}/spot` ? -amount : 0n,
  );
  expect(cost).toBe(received);
  // A user who already has a share gets "duplicated" even after the packet has expired, and no
  // second payment.
  expect(wallet.exchange.packets.open(gift_box_token, friend)).toBe('duplicated');
  expect(free(friend) - friendsBalance).toBe(share);
});

test('gives the last share to only one of two simultaneous requests', async () => {
  // With a minimum of 0.01 for each share, only 0.01 is left to distribute at random between the
  // two.
  const { gift_box_token } = await send({
    ...gift,
    total_count: 2,
    total_amount: '0.03',
    gift_box_type: 'random',
  });
  await takeShares(gift_box_token, 1);
  const balanceBefore = free(friend);
  const [, response] = await Promise.all([takeShares(gift_box_token, 1), receive(gift_box_token)]);
  // Either request can be the first.
  const hasReceived = response.result === 'success';
  expect(free(friend) > balanceBefore).toBe(hasReceived);
  // Holds whichever request wins: both shares are gone by the time the friend gets the response.
  expect(response).toMatchObject({ gift_box: { received_amount: '0.03', received_count: 2 } });
  expect(inPacket(gift_box_token)).toEqual([]);
  // An empty packet returns nothing when it expires.
  wallet.passSeconds((2 * day) / 1000);
  expect(inPacket(gift_box_token)).toEqual([]);
});

test.each([
  // Five shares of at least 0.01 each.
  ['share below the minimum', { total_amount: '0.04' }, 40301003],
  ['total above the maximum', { total_amount: '2000.01' }, 40301003],
  ['leveraged token', { coin: 'BTC3M' }, 40301007],
  ['unknown invitation code', { invitation_code: 'V1' }, 40301008],
  ['total above the balance', { coin: 'DOGE', total_amount: '5000' }, -2010],
  ['total not evenly divisible', { gift_box_type: 'certain', total_count: 3 }, -3002],
  ['fractional number of shares', { total_count: 2.5 }, -3002],
  ['period of half a day', { expiration_period: day / 2 }, -3002],
])('rejects a packet without charging the user: %s', async (_, change, code) => {
  const balanceBefore = free();
  // `send` verifies the changed fields too, so the rejection comes from the rule under test and
  // not from a mismatch with the verification.
  await expect(send({ ...gift, ...change })).rejects.toThrow(String(code));
  expect(free()).toBe(balanceBefore);
});

test('sends meme coins, which the form offers like all other coins', async () => {
  const coin = memeCoins[0]!.name;
  const { ledger } = wallet.exchange;
  ledger.move(houseAccount, `${demo}/spot`, coin, money(10), 'deposit');
  await send({ ...gift, coin, total_amount: '1' });
  expect(ledger.balance(`${demo}/spot`, coin)).toBe(money(9));
});

test('limits packets by verification level', async () => {
  await wallet.ask('sandbox/wallet/state', { kyc_level: 1 });
  await send({ ...gift, total_amount: '990' });
  // At level 1, packets of 1,000 dollars a day are allowed, and at level 0 none.
  expect(await wallet.ask(`${path}/sender_limit`)).toMatchObject({ day_used: '990', day_left: '10' });
  // The gift's 50 USDT exceed the 10 that are left today.
  await expect(send(gift)).rejects.toThrow('40301004');
  await wallet.ask('sandbox/wallet/state', { kyc_level: 0 });
  // The sender's level is checked before the daily limit, hence a different code.
  await expect(send(gift)).rejects.toThrow('40301002');
});

test('counts packets as deposits and withdrawals, not as profit or loss', async () => {
  const readTransfers = async () =>
    (await wallet.ask('balanceApiHost/balances_stat/')).today_deposit_withdraw;
  expect(await readTransfers()).toMatchObject({ deposit_in_usd: '0', withdraw_in_usd: '0' });
  await send(gift);
  // A packet of another user, which the demo account hasn't opened yet.
  await receive('HAPPYNEWYEAR', wallet.ask);
  const { own_amount } = await wallet.ask(`${path}/detail?gift_box_token=HAPPYNEWYEAR`);
  // The sent packet counts in full, although nobody has opened it.
  expect(await readTransfers()).toMatchObject({ deposit_in_usd: own_amount, withdraw_in_usd: '50' });
});

describe('over HTTP, checked against the contracts', () => {
  let sandbox: Sandbox;
  beforeAll(async () => {
    sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  });
  afterAll(() => sandbox.close());

  // The default headers are made for this exact URL, including its query. Passing an empty object
  // sends the request as a guest.
  const read = async (url: string, headers = demoAuthHeaders('GET', url)) => {
    const response = await fetch(`${sandbox.origin}/${url}`, { headers });
    return (await response.json()).data;
  };
  const post = async (url: string, content: object) => {
    // Serialized once, so that the headers are calculated from the same text that is sent.
    const body = JSON.stringify(content);
    const headers = { ...demoAuthHeaders('POST', url, body), 'Content-Type': 'application/json' };
    const response = await fetch(`${sandbox.origin}/${url}`, { method: 'POST', headers, body });
    return (await response.json()).data;
  };

  test('returns packets in every state', async () => {
    const { list } = await read(`${path}/records`);
    const states = list.map((packet: { is_own: boolean; settle_state?: string }) => [
      packet.is_own,
      packet.settle_state,
    ]);
    // The sandbox starts with these packets, the newest first. Those without a state are still open.
    expect(states).toEqual([
      [true, undefined],
      [true, 'received'],
      [true, 'returned'],
      [true, 'returned'],
      [false, 'transferred'],
      [false, 'transferred'],
    ]);
    const { list: receivers } = await read(`${path}/receivers?gift_box_token=WELLPLAYED22`);
    expect(receivers.filter((packet: { is_best: boolean }) => packet.is_best)).toHaveLength(1);
    // Without headers, as a guest.
    expect(await read(`${path}/detail?gift_box_token=MERRYXMASALL`, {})).toMatchObject({
      sender_name: 'Juno Rise',
      settle_state: 'received',
      is_own: false,
    });
    expect(await read(`${path}/sender_limit`)).toMatchObject({ kyc_level: 2 });
    expect(await read(`${path}/invitation_code_owner?invitation_code=V${friend}`)).toMatchObject({
      user_id: friend,
    });
  });

  test('lists and repeated requests recover a packet after lost responses', async () => {
    const biz_params = { ...gift, client_order_id: 'lost' };
    // Without steps, the `txn_id` returned below can be used at once, with no confirmation in
    // between.
    await sandbox.simulate('verification', { steps: [] });
    const { txn_id } = await post(`walletApiHost/generate_mfa_params/?ts=${Date.now()}`, {
      usage: 'gift_box_send',
      biz_params,
      ext: '',
      bzdata: 'device',
    });
    expect(txn_id).toBeTruthy();
    // Affects the next two requests.
    sandbox.faults.add({ path: `/${path}/`, kind: 'lostResponse', times: 2 });
    // The request fails for the caller, but the packet has been sent, as the list below shows.
    await expect(post(`${path}/send`, { ...biz_params, txn_id })).rejects.toBeTruthy();
    await expect(post(`${path}/receive`, { gift_box_token: 'HAPPYNEWYEAR' })).rejects.toBeTruthy();

    const { list: sentPackets } = await read(`${path}/records?type=send&limit=1`);
    expect(sentPackets).toMatchObject([{ client_order_id: 'lost', total_amount: '50' }]);
    // The same request id and verification return the first packet's token instead of sending
    // another 50 USDT.
    expect(await post(`${path}/send`, { ...biz_params, txn_id })).toEqual({
      gift_box_token: sentPackets[0].gift_box_token,
    });
    const { own_amount } = await read(`${path}/detail?gift_box_token=HAPPYNEWYEAR`);
    // The lost request had already opened the packet, so repeating it reports "duplicated" along
    // with the amount received then.
    expect(await post(`${path}/receive`, { gift_box_token: 'HAPPYNEWYEAR' })).toMatchObject({
      result: 'duplicated',
      gift_box: { own_amount },
    });
  });
});
