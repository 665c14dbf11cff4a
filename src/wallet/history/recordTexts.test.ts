/*
 * Checks the texts that the wallet history shows for deposits and withdrawals, from their status
 * to the reason why one has failed or couldn't be cancelled. Tables of cases call the functions
 * directly and compare whole sentences, so the texts must be loaded before the first test runs.
 */
import { beforeAll, expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { DWOrderUtils } from './cancelWithdrawal';
import {
  getDepositEndDesc,
  getDWRecordStatusDesc,
  getWithdrawEndDesc,
  getWithdrawRejectReason,
} from './recordTexts';
import { stepOf } from './stepOf';
import { toTransaction, type WalletTransaction } from './transaction';

beforeAll(() => loadTexts());

/**
 * `isSent` needs both `REMITTED` and a transaction id. Rows that override `txId` with `undefined`
 * therefore fall back to the plain text for `withdrawing`.
 */
const remitted = { status: 'withdrawing', statusInner: 'REMITTED', txId: 'a' } as const;
const confirmed = { status: 'confirmed', confirmations: 2 } as const;

test.each<[Partial<WalletTransaction>, number | undefined, string]>([
  [confirmed, 12, '2 of 12 blocks'],
  // Three confirmations are assumed if the coin is unknown.
  [confirmed, undefined, '2 of 3 blocks'],
  [{ status: 'confirmed' }, 12, '0 of 12 blocks'],
  // The text stays the same while the confirmations of a sent withdrawal are counted.
  [{ ...remitted, confirmations: 0 }, undefined, 'Sent, waiting for the network'],
  [{ ...remitted, confirmations: 1 }, undefined, 'Sent, waiting for the network'],
  [{ ...remitted, txId: undefined, confirmations: 0 }, undefined, 'Being sent'],
  [{ status: 'reviewing' }, undefined, 'Being checked'],
  // Not "Being checked": the exchange may only be waiting until it has enough of the coin.
  [{ status: 'processing' }, undefined, 'Being processed'],
  [{ status: 'tr_exception' }, undefined, 'Failed'],
  [{ status: 'irregular' }, undefined, 'Waiting for details'],
  [{}, undefined, 'Unknown'],
])('describes the status of %o', (record, tradeConfirmation, text) => {
  // The spread comes last, so a row replaces just the fields it names. The row `{}` keeps `status:
  // undefined`, which gives "Unknown".
  const fullRecord = {
    type: 'withdraw' as const,
    txId: undefined,
    status: undefined,
    statusInner: undefined,
    confirmations: undefined,
    ...record,
  };
  // Without a number the whole coin is left out, which makes the function use its default of 3
  // blocks.
  const coin = tradeConfirmation === undefined ? undefined : { tradeConfirmation };
  expect(getDWRecordStatusDesc(fullRecord, coin, $st)).toBe(text);
});

test.each([
  ['a', 2],
  // Not sent yet, like its text.
  [undefined, 1],
])('a withdrawal with the transaction id %s is at step %d', (txId, step) => {
  expect(stepOf({ ...remitted, type: 'withdraw', txId })).toBe(step);
});

// "new reason" has no entry among the known reasons and no text of its own, so it gets the general
// sentence. A missing reason returns "--" before any lookup.
test.each([
  ['walletRejected', 'Our wallet has turned it down.'],
  ['new reason', 'Support can tell you why.'],
  [undefined, '--'],
])('explains the reason %s', (reason, text) => {
  expect(getWithdrawRejectReason(reason, $st)).toBe(text);
});

const checkBalance = 'Check your balance before you send again.';
const coinsReturned = 'Your coins are back in your account.';
// Up to two sentences are joined by a space: the reason, only for a failed withdrawal that has
// one, and then what became of the coins. `statusInner` decides the second: `REJECTED` reports the
// return although the status is `failed`, while `FAILED` asks for a check. With neither sentence
// the result is `undefined`, not an empty text.
test.each([
  [
    'withdraw',
    'failed',
    'RARUDA_REJECTED',
    'walletRejected',
    `Our wallet has turned it down. ${coinsReturned}`,
  ],
  ['withdraw', 'failed', 'REJECTED', undefined, coinsReturned],
  ['withdraw', 'canceled', 'CANCELED', undefined, coinsReturned],
  // It isn't known yet whether the chain has returned the coins.
  ['withdraw', 'failed', 'FAILED', 'systemBusy', `Our system was too busy. ${checkBalance}`],
  ['withdraw', 'tr_exception', 'TR_EXCEPTION', undefined, checkBalance],
  ['withdraw', 'withdrawing', 'REMITTED', undefined, undefined],
  // Deposits have texts of their own, see below.
  ['deposit', 'failed', 'ABNORMAL', 'systemBusy', undefined],
] as const)(
  'for a $0 with status $1 ($2, $3), shows: $4',
  (type, status, statusInner, approvalReason, text) => {
    expect(getWithdrawEndDesc({ type, status, statusInner, approvalReason }, $st)).toBe(text);
  },
);

const belowMinimum = 'The smallest deposit is 10 USDC.';
test.each([
  [{ amount: '9' }, belowMinimum],
  [{ amount: '11' }, undefined],
  // Payments by the exchange have a readable reason.
  [{ grant: 'salary', approvalReason: 'Paid twice' }, 'Paid twice'],
  [{ status: 'complete' }, undefined],
] as const)('for a deposit with %o, shows: %s', (fields, text) => {
  // The row's fields override the parsed record, whose amount of 9 is below the minimum of 10. The
  // `salary` row keeps that 9, yet shows its comment, because `grant` is checked before the
  // minimum.
  const record = {
    ...toTransaction({ id: '1', type: 'deposit', code: 'USDC_ERC20', status: 'ABNORMAL', amount: '9' }),
    ...fields,
  };
  expect(getDepositEndDesc(record, { amount: 10, text: '10 USDC' }, $st)).toBe(text);
});

// A known error name anywhere in the text wins. Otherwise the message is cut out up to the next
// quote; without a closing quote, or without a message, the whole text is returned.
test.each([
  ['400 TAPI_WALLET_RECORD_NOT_EXIST: 12', "This withdrawal isn't known."],
  ['{"code":-1,"message":"closed today","data":{}}', 'closed today'],
  ['{"message":"cut', '{"message":"cut'],
  ['no such thing', 'no such thing'],
])('extracts the reason from the error %s', (text, expected) => {
  expect(DWOrderUtils.getFormatErrorMsg(text)).toBe(expected);
});
