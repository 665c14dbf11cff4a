/*
 * Runs whole user journeys against a simulated chain: swaps, approvals, transfers, replaced
 * transactions, and the verification of signed requests. Each test gets its own chain from
 * `openChain`, sends requests to it, and moves the simulated time forward, since transactions stay
 * pending until enough time has passed. Then it compares balances and transaction details with
 * what was there before. After each test, a common check looks for inconsistencies in the books,
 * so even a test that only expects rejections also proves that these left nothing behind.
 */
import { generateKeyPairSync, sign } from 'node:crypto';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { demoUserId } from '../core/demoAccount';
import { formatMoney, money } from '../exchange/money';
import type { JsonObject } from '../market/wire';
import { chainCoinOf } from '../wallet/chainCoins';
import { depositAddressOf } from '../wallet/walletUsers';
import { coin, openChain } from './forTests';
import { oddTokens } from './tokens';

/** `ask` reads, `change` sends a signed request, and `operate` also verifies it and returns the id of the transaction. */
let chain: Awaited<ReturnType<typeof openChain>>;
// `chain` is shared by the tests and the helpers below, but replaced before each test. Balances,
// history and time therefore never carry over from one test to the next.
beforeEach(async () => {
  chain = await openChain();
});
afterEach(() => {
  // The ledger must be balanced and match the wallet's history.
  const problems = chain.problems();
  // Throwing here fails the test even if all of its own expectations were met.
  if (problems.length) throw new Error(problems.join('\n'));
});

const stranger = `0x${'ab'.repeat(20)}`;
const [eth, usdt, usdc] = ['ETH', 'USDT', 'USDC'].map((name) => coin(name).address);
/**
 * `fee_amount` is a decimal string in ETH, which `money` turns into the same 18-decimal amounts
 * that `chain.balance` returns.
 */
const feeOf = ({ gas }: JsonObject) => money((gas as JsonObject).fee_amount as string);
const balanceAtExchange = (name: string) => chain.exchange.ledger.balance(`${demoUserId}/spot`, name);

/**
 * Returns the fields of a swap request. Amounts in requests are in the token's smallest unit: 18 decimals for ETH, like `Money`,
 * and 6 for USDT and USDC.
 */
const quote = async (in_token: string | undefined, in_amount: string, out_token: string | undefined) => {
  // The result can be sent as a swap request as it is: it repeats the query and adds the minimum
  // to receive, which allows for a slippage of 0.5 percent.
  const routeQuery = { in_token, out_token, in_amount, slippage: '0.5' };
  const { min_out_amount, contract_address } = await chain.ask('swap_route', routeQuery);
  return { ...routeQuery, min_out_amount, contract_address };
};

test('the demo wallet has transactions of all types, one of them pending', async () => {
  // The page must hold the whole history, because the loop at the end of this test compares its
  // small pages with it.
  const { history } = (await chain.ask('history?limit=50&include_pending=true')) as { history: JsonObject[] };
  // The set merges repeated outcomes, and sorting makes the comparison independent of the order of
  // the history.
  const outcomes = new Set(history.map(({ tx_type, status }) => `${String(tx_type)} ${String(status)}`));
  expect([...outcomes].toSorted()).toEqual([
    'approve success',
    'swap failed',
    'swap success',
    'transfer_in success',
    'transfer_out cancelled',
    'transfer_out pending',
    'transfer_out success',
  ]);
  const { balances } = (await chain.ask('balances?limit=50&include_zero=false')) as {
    balances: JsonObject[];
  };
  const { total_usd } = await chain.ask('wallet_info');
  // Neither of them contains the pending transfer.
  const sum = balances.reduce((total, { value }) => total + Number(value ?? 0), 0);
  // Each row is rounded on its own, while the total is rounded once, so the sums may differ
  // slightly. A precision of 1 digit allows a difference below 0.05 dollars. Tokens without a
  // price have no `value` and count as 0 on both sides.
  expect(sum).toBeCloseTo(Number(total_usd), 1);

  const pages: JsonObject[] = [];
  let query = 'history?limit=5&include_pending=true';
  // Follows the cursors in steps of five until as many entries are collected as the large page
  // had. An entry that is repeated or skipped at the border of two pages makes the comparison
  // below fail.
  while (pages.length < history.length) {
    const { history: page, next } = await chain.ask(query);
    pages.push(...(page as JsonObject[]));
    query = `history?limit=5&include_pending=true&cursor=${String(next)}`;
  }
  expect(pages).toEqual(history);
});

test('a swap returns at least the promised amount, and charges its fee', async () => {
  const [ethBefore, usdcBefore] = [chain.balance('ETH'), chain.balance('USDC')];
  // This is 0.1 ETH, as ETH has 18 decimals.
  const fields = await quote(eth, '100000000000000000', usdc);
  const id = await chain.operate('swap', fields);
  expect(await chain.detail(id)).toMatchObject({ status: 'pending' });
  // A block takes twelve seconds.
  chain.passSeconds(30);
  const swapDetails = await chain.detail(id);
  expect(swapDetails).toMatchObject({ status: 'success', tx_hash: expect.stringMatching(/^0x/) });
  // ETH is both the token sold and the coin that pays the fee, so both parts leave the same
  // balance.
  expect(ethBefore - chain.balance('ETH')).toBe(money('0.1') + feeOf(swapDetails));
  const { result_out_amount } = swapDetails.swap as JsonObject;
  expect(formatMoney(chain.balance('USDC') - usdcBefore)).toBe(result_out_amount);
  // The result is in whole USDC, but the minimum is in its smallest unit. A result of 250.5, for
  // example, has to be compared as 250500000.
  expect(Number(result_out_amount) * 1e6).toBeGreaterThanOrEqual(Number(fields.min_out_amount));
});

test('a token can only be swapped up to its approved amount', async () => {
  // 300 USDT with 6 decimals. The quote itself needs no approval; only the swap does.
  const fields = await quote(usdt, '300000000', eth);
  // The router is not allowed to take the token yet.
  await expect(chain.operate('swap', fields)).rejects.toThrow('40010900');
  // A function, because the status is asked again after each step.
  const status = () => chain.ask(`approve_status?token_address=${usdt}&amount=300000000`);
  const { contract_address: spender_address } = await status();
  await chain.operate('approve', { token_address: usdt, spender_address, amount: '300000000' });
  // The allowance only counts once the approval is in a block, so it's still 0 here.
  expect(await status()).toMatchObject({ approve_status: 'pending', allowance: '0' });
  chain.passSeconds(30);
  expect(await status()).toMatchObject({ approve_status: 'approved' });
  const balanceBefore = chain.balance('USDT');
  // Reuses the quote from the start of the test. Its minimum must still be reachable after the 30
  // seconds that the approval took.
  await chain.operate('swap', fields);
  chain.passSeconds(30);
  expect(balanceBefore - chain.balance('USDT')).toBe(money('300'));
  // The swap has used up the whole allowance of 300, so another one would need a new approval.
  expect(await status()).toMatchObject({ approve_status: 'unapproved', allowance: '0' });
});

/** Fees that are high enough to replace a pending transaction. */
const feesFor = async (tx_id: string) => {
  const { gas } = await chain.detail(tx_id);
  // Doubling the base fee is far more than the required rise of a tenth. The fees are strings in
  // the smallest unit of ETH, hence the calculation with `BigInt`.
  const base_fee = String(2n * BigInt(String((gas as JsonObject).base_fee)));
  return { tx_id, base_fee, priority_fee: '3000000000' };
};

test('pending transactions can be accelerated or canceled with higher fees, and failed ones cost their fee', async () => {
  const transfer = { token_address: eth, to_address: stranger, amount: '50000000000000000' };
  const balanceBefore = chain.balance('ETH');
  // With slow fees (0), both stay pending for about two minutes.
  const [accelerated, cancelled] = [
    await chain.operate('transfer', transfer, 0),
    await chain.operate('transfer', transfer, 0),
  ];
  // The transaction has not been signed yet, which takes 1.5 seconds.
  await expect(chain.change('cancel_tx', await feesFor(accelerated))).rejects.toThrow('40010700');
  // Long enough for the signature, but far too short for the slow transfers to be executed.
  chain.passSeconds(3);
  const { gas } = await chain.detail(accelerated);
  // Sends the current fees unchanged, which is not a rise at all.
  const { base_fee, priority_fee } = gas as JsonObject;
  // Both fees must rise by a tenth.
  await expect(chain.change('accelerate_tx', { tx_id: accelerated, base_fee, priority_fee })).rejects.toThrow(
    '40011100',
  );
  await chain.change('accelerate_tx', await feesFor(accelerated));
  await chain.change('cancel_tx', await feesFor(cancelled));
  // Canceling is a transaction as well: the transfer only counts as cancelled once the replacement
  // is in a block.
  expect(await chain.detail(cancelled)).toMatchObject({ status: 'cancelling' });
  // Two blocks of twelve seconds. With their old fees, both transfers would still be pending now.
  chain.passSeconds(24);
  const [acceleratedDetails, cancelledDetails] = [
    await chain.detail(accelerated),
    await chain.detail(cancelled),
  ];
  expect([acceleratedDetails.status, cancelledDetails.status]).toEqual(['success', 'cancelled']);
  // The transaction has already been executed.
  await expect(
    chain.change('cancel_tx', { tx_id: accelerated, base_fee: '9', priority_fee: '9' }),
  ).rejects.toThrow('40010800');

  // Must come before the transfer, as it applies to the next transaction.
  await chain.send('sandbox/chain/fail-next', {});
  const failed = await chain.operate('transfer', transfer);
  chain.passSeconds(30);
  const failedDetails = await chain.detail(failed);
  expect(failedDetails.status).toBe('failed');
  // Three transfers of 0.05 ETH were sent, but the balance may only fall by 0.05 ETH once, plus
  // these three fees.
  const fees = [acceleratedDetails, cancelledDetails, failedDetails].reduce(
    (sum, transaction) => sum + feeOf(transaction),
    0n,
  );
  // Only the accelerated transfer has arrived. The others just cost their fees.
  expect(formatMoney(balanceBefore - chain.balance('ETH'))).toBe(formatMoney(money('0.05') + fees));
});

test('a transfer of the whole ETH balance can be canceled, but not accelerated', async () => {
  const all = chain.balance('ETH');
  const { options } = (await chain.ask('gas_price?chain=eth')) as { options: JsonObject[] };
  // The highest possible fee for the slowest option: the price per unit of gas times 21,000, the
  // gas that a plain ETH transfer uses. The request below sets the same limit, so that the amount
  // and the fee add up to exactly the whole balance.
  const fee = (BigInt(String(options[0]?.base_fee)) + BigInt(String(options[0]?.priority_fee))) * 21_000n;
  const transfer = { token_address: eth, to_address: stranger, gas_limit: '21000' };
  // Nothing would be left for the fee.
  await expect(chain.operate('transfer', { ...transfer, amount: String(all) }, 0)).rejects.toThrow(
    '40010400',
  );
  const tx_id = await chain.operate('transfer', { ...transfer, amount: String(all - fee) }, 0);
  // The amount and the fee are reserved as soon as the transfer is sent, not when it's executed.
  expect(chain.balance('ETH')).toBe(0n);
  chain.passSeconds(3);
  const higher = await feesFor(tx_id);
  // The balance doesn't cover a higher fee in addition to the amount.
  await expect(chain.change('accelerate_tx', higher)).rejects.toThrow('40010400');
  // As a price per unit of gas, the whole balance is multiplied by the gas limit, so no balance
  // could cover this fee.
  const tooHigh = { ...higher, base_fee: String(all) };
  await expect(chain.change('cancel_tx', tooHigh)).rejects.toThrow('40010400');
  // Rejected replacements must leave the original transaction as it was.
  expect(await chain.detail(tx_id)).toMatchObject({ status: 'pending' });
  // Canceling works with the fees that were too high for accelerating, because the amount is no
  // longer sent and can pay for them.
  await chain.change('cancel_tx', higher);
  chain.passSeconds(30);
  expect(all - chain.balance('ETH')).toBe(feeOf(await chain.detail(tx_id)));
});

test('transfers between wallet and exchange are consistent on both sides', async () => {
  const [onChain, atExchange] = [chain.balance('USDC'), balanceAtExchange('USDC')];
  // 200.000001 USDC. The last digit is the smallest unit of the token, so any rounding on the way
  // would show up. `to_type` replaces the address of the receiver.
  const id = await chain.operate('transfer', {
    to_type: 'velkor_deposit',
    token_address: usdc,
    amount: '200000001',
  });
  // Long enough for the exchange to confirm the deposit.
  chain.passSeconds(300);
  expect(onChain - chain.balance('USDC')).toBe(money('200.000001'));
  expect(balanceAtExchange('USDC') - atExchange).toBe(money('200.000001'));
  const [deposit] = chain.exchange.movements.of(demoUserId);
  // The exchange stores transaction ids without the prefix `0x`. Equal ids prove that both sides
  // describe the same transaction.
  expect(`0x${deposit?.txid}`).toBe((await chain.detail(id)).tx_hash);

  const { address } = await chain.ask('wallet_info');
  const entry = chainCoinOf('USDC_ERC20')!;
  // Wallets display addresses in mixed case.
  const displayedAddress = String(address).toUpperCase().replace('0X', '0x');
  const amount = money('100');
  chain.exchange.movements.withdraw({
    userId: demoUserId,
    entry,
    amount,
    address: displayedAddress,
    tag: '',
  });
  // Long enough for the withdrawal to be confirmed.
  chain.passSeconds(300);
  // `onChain` dates from before the deposit, so both transfers count: 100 - 2.5 - 200.000001 =
  // -102.500001.
  expect(chain.balance('USDC') - onChain).toBe(amount - money(entry.fee) - money('200.000001'));
  const { history } = (await chain.ask('history?limit=1&include_pending=true')) as { history: JsonObject[] };
  // The network fee of 2.5 is deducted.
  expect(history).toMatchObject([{ tx_type: 'transfer_in', transfer_in: { amount: '97.5' } }]);
});

test('credits a transfer to a deposit address, whatever its case', async () => {
  const balanceBefore = balanceAtExchange('USDT');
  const { address } = depositAddressOf(chainCoinOf('USDT_ERC20')!, demoUserId);
  // Only the digits become uppercase; the prefix stays `0x`.
  const to_address = `0x${address.slice(2).toUpperCase()}`;
  await chain.operate('transfer', { token_address: usdt, to_address, amount: '20000000' });
  chain.passSeconds(300);
  expect(balanceAtExchange('USDT') - balanceBefore).toBe(money('20'));
});

// Each case changes a single field after the verification, so a rejection can only come from that
// field.
test.each([
  ['the receiver', { to_address: `0x${'cd'.repeat(20)}` }],
  ['the amount', { amount: '2' }],
  ['the fee', { priority_fee: '5000000000' }],
])('rejects a verified request if %s has changed', async (_what, change) => {
  const details = {
    client_order_id: 'mine',
    token_address: eth,
    to_address: stranger,
    amount: '1',
    base_fee: '9000000000',
    priority_fee: '2000000000',
    gas_limit: '21000',
  };
  // Verifies exactly these details for the action `trelm_transfer`. The returned id ties the later
  // request to them.
  const txn_id = await chain.confirm('trelm_transfer', details);
  // `change` comes after `details` in the object, so its value replaces the verified one.
  await expect(chain.change('transfer', { ...details, ...change, txn_id })).rejects.toThrow('49999902');
  // A verification of another action.
  await expect(
    chain.change('transfer', { ...details, txn_id: await chain.confirm('trelm_swap', details) }),
  ).rejects.toThrow('49999901');
  // The unchanged request still passes with the same id, so the rejected attempts above have not
  // used it up.
  await chain.change('transfer', { ...details, txn_id });
  // The client order id has been used.
  await expect(chain.change('transfer', { ...details, txn_id })).rejects.toThrow('40010500');
  expect(await chain.ask('history_detail?client_order_id=mine')).toMatchObject({ status: 'pending' });
});

test('only accepts signatures of the bound device', async () => {
  // Only the public key of the first pair is sent to the server. The second pair is just as valid,
  // but unknown to it.
  const [boundKey, otherKey] = [generateKeyPairSync('ed25519'), generateKeyPairSync('ed25519')];
  const data = boundKey.publicKey.export({ format: 'der', type: 'spki' }).toString('base64');
  const device = { client_id: 'app', device_id: 'phone' };
  const bind = 'accountServiceHost/account/bind_biometric_keys';
  // Binding takes two requests: this one hands over the key and opens a session, and the next one
  // completes it with the session's id.
  const { session_id } = (await chain.send(bind, {
    ...device,
    txn_id: await chain.confirm('bind_biometric_keys', {}),
    biometric_type: 'TouchId',
    biometric_key_md5: 'digest',
    data,
  })) as JsonObject;
  await chain.send(bind, { session_id, biometric_signature: 'signed' });
  // Restores the default steps, which `chain.confirm` has turned off.
  await chain.send('sandbox/verification', {});

  // `digest` is the value that was given for the key when it was bound.
  const fields = { usage: 'trelm_swap', biz_params: {}, biometric_key: 'digest', ext: '', bzdata: 'device' };
  const { txn_id, nonce, type, user_id, verify_items } = await chain.send(
    `walletApiHost/generate_mfa_params/?ts=${chain.world.clock.now()}`,
    fields,
  );
  expect(verify_items).toEqual([{ step: 1, items: [{ verify_type: 'TouchId' }] }]);
  // The signed text joins the action, the ids of transaction, user and device, and the nonce in a
  // fixed order. A signature is therefore only valid for this one verification on this device.
  const text = ['trelm_swap', type, txn_id, user_id, 'app', 'phone', nonce].join('|');
  // Ed25519 does its own hashing, so `sign` gets `null` instead of the name of a hash function.
  const prove = ({ privateKey }: typeof boundKey, signedText = text) =>
    chain.send('walletApiHost/verify_mfa_step/', {
      txn_id,
      verify_types: ['verify_TouchId'],
      biometric_signature: sign(null, Buffer.from(signedText), privateKey).toString('base64'),
    });
  // -101601: the signature is invalid.
  await expect(prove(otherKey)).rejects.toThrow('-101601');
  // The right key, but the text names the action `trelm_approve`, so the signature doesn't fit the
  // requested one.
  await expect(prove(boundKey, text.replace('swap', 'approve'))).rejects.toThrow('-101601');
  // The expectation is that this doesn't throw, even after two failed attempts with the same
  // `txn_id`.
  await prove(boundKey);
});

test('handles fraudulent tokens like a real chain', async () => {
  const { honeypot, taxed, falseEth, unreadable } = oddTokens;
  const swapAmount = '10000000000000000';
  const fields = await quote(eth, swapAmount, honeypot.address);
  await chain.operate('swap', fields);
  // Quotes leave out the token's tax, so the minimum is only 0.5 percent below the untaxed amount.
  // With a tax of 5 percent, for example, 95 of 100 tokens would arrive where 99.5 are required.
  // The request is accepted, and the swap only fails when it's executed.
  const failingSwap = await chain.operate('swap', await quote(eth, swapAmount, taxed.address));
  chain.passSeconds(30);
  // The tax of this token exceeds the slippage.
  expect(await chain.detail(failingSwap)).toMatchObject({ status: 'failed' });
  // A honeypot can be bought, but not sold.
  await expect(quote(honeypot.address, '1000', eth)).rejects.toThrow('40010900');
  // The contract of this token doesn't provide the decimals.
  await expect(quote(eth, swapAmount, unreadable.address)).rejects.toThrow('40010300');
  // Includes empty balances, so that the false token is found whether or not the wallet holds any
  // of it. The list is sorted by falling value, with unknown values last, which puts the real ETH
  // first.
  const { balances } = (await chain.ask('balances?limit=50&include_zero=true')) as { balances: JsonObject[] };
  // Warns of a worthless token that is also named ETH.
  expect(balances.filter(({ symbol }) => symbol === 'ETH')).toMatchObject([
    { token_address: eth, is_show_alert: false },
    { token_address: falseEth.address, is_show_alert: true },
  ]);
  // More than the balance.
  await expect(quote(eth, '900000000000000000000', usdc)).rejects.toThrow('40011200');
});
