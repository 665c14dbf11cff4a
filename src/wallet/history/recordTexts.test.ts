import { beforeAll, expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { toTransaction, type WalletTransaction } from '@/wallet/terms';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { DWOrderUtils } from './cancelWithdrawal';
import {
  getDepositEndDesc,
  getDWRecordStatusDesc,
  getWithdrawEndDesc,
  getWithdrawRejectReason,
} from './recordTexts';

beforeAll(() => loadTexts());

const remitted = { status: 'withdrawing', statusInner: 'REMITTED', txId: 'a' } as const;
const confirmed = { status: 'confirmed', confirmations: 2 } as const;

test.each<[Partial<WalletTransaction>, number | undefined, string]>([
  [confirmed, 12, '2 of 12 blocks'],
  [confirmed, undefined, '2 of 3 blocks'],
  [{ status: 'confirmed' }, 12, '0 of 12 blocks'],
  [{ ...remitted, confirmations: 0 }, undefined, 'Sent, waiting for the network'],
  [{ ...remitted, confirmations: 1 }, undefined, 'Sent, waiting for the network'],
  [{ ...remitted, txId: undefined, confirmations: 0 }, undefined, 'Being sent'],
  [{ status: 'processing' }, undefined, 'Being checked'],
  [{ status: 'processing', type: 'deposit' }, undefined, 'Being processed'],
  [{ status: 'tr_exception' }, undefined, 'Failed'],
  [{ status: 'irregular' }, undefined, "Waiting for the sender's details"],
  [{}, undefined, 'Unknown'],
])('%o reads as far as it is', (record, tradeConfirmation, text) => {
  const facts = {
    type: 'withdraw' as const,
    txId: undefined,
    status: undefined,
    statusInner: undefined,
    confirmations: undefined,
    ...record,
  };
  const coin = tradeConfirmation === undefined ? undefined : { tradeConfirmation };
  expect(getDWRecordStatusDesc(facts, coin, $st)).toBe(text);
});

test.each([
  ['walletRejected', 'Our wallet has turned it down.'],
  ['new reason', 'Support can tell you why.'],
  [undefined, '--'],
])('the reason %s is told in words', (reason, text) => {
  expect(getWithdrawRejectReason(reason, $st)).toBe(text);
});

const look = 'Check your balance before you send again.';
const back = 'Your coins are back in your account.';
test.each([
  ['withdraw', 'failed', 'RARUDA_REJECTED', 'walletRejected', `Our wallet has turned it down. ${back}`],
  ['withdraw', 'failed', 'REJECTED', undefined, back],
  ['withdraw', 'canceled', 'CANCELED', undefined, back],
  // Whether the chain has given them back, nobody knows yet.
  ['withdraw', 'failed', 'FAILED', 'systemBusy', `Our system was too busy. ${look}`],
  ['withdraw', 'tr_exception', 'TR_EXCEPTION', undefined, look],
  ['withdraw', 'withdrawing', 'REMITTED', undefined, undefined],
  ['deposit', 'failed', 'ABNORMAL', 'systemBusy', undefined],
] as const)('a %s that is %s (%s, %s) says: %5$s', (type, status, statusInner, approvalReason, text) => {
  expect(getWithdrawEndDesc({ type, status, statusInner, approvalReason }, $st)).toBe(text);
});

const smallest = "The smallest deposit is 10 USDC. Less than that isn't added to your account.";
test.each([
  [{ amount: '9' }, smallest],
  [{ amount: '11' }, 'Support can tell you why.'],
  [{ grant: 'salary', approvalReason: 'Paid twice' }, 'Paid twice'],
  [{ status: 'complete' }, undefined],
] as const)('a deposit with %o says: %s', (told, text) => {
  const record = {
    ...toTransaction({ id: '1', type: 'deposit', code: 'USDC_ERC20', status: 'ABNORMAL', amount: '9' }),
    ...told,
  };
  expect(getDepositEndDesc(record, { amount: 10, text: '10 USDC' }, $st)).toBe(text);
});

test.each([
  ['400 TAPI_WALLET_RECORD_NOT_EXIST: 12', "This withdrawal isn't known."],
  ['{"code":-1,"message":"closed today","data":{}}', 'closed today'],
  ['{"message":"cut', '{"message":"cut'],
  ['no such thing', 'no such thing'],
])('a refusal %s says why', (text, expected) => {
  expect(DWOrderUtils.getFormatErrorMsg(text)).toBe(expected);
});
