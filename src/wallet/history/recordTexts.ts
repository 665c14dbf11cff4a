import { findText, type Translate } from '@/base/texts/translate';
import { toNumberOrZero, toOptionalText } from '@/network/answer/fields';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import {
  DWRecordStatus,
  type WalletTransaction,
  WITHDRAW_REJECT_REASON,
  WithdrawRecordStatus,
} from './transaction';
import type { HistoryRecord } from './useDWData';

type StatusFields = Pick<WalletTransaction, 'status' | 'statusInner' | 'txId' | 'confirmations'>;
type FailureFields = Pick<WalletTransaction, 'type' | 'status' | 'statusInner' | 'approvalReason'>;

/** `irregular` and `tr_…`: stopped by the travel rule, see `travelRule.ts`. */
const statusTexts = {
  reviewing: 'dw_record_status_reviewing',
  withdrawing: 'dw_record_status_withdrawing',
  processing: 'dw_record_status_processing',
  tr_pending: 'dw_record_status_processing',
  complete: 'dw_record_status_complete',
  failed: 'dw_record_status_failed',
  tr_exception: 'dw_record_status_failed',
  canceled: 'dw_record_status_canceled',
  risk: 'dw_record_status_risk',
  returned: 'dw_record_status_returned',
  irregular: 'travel_rule_deposit_locked',
} as const satisfies { [Status in Exclude<DWRecordStatus, 'confirmed'>]: string };

/** Whether the coins of a withdrawal have left. Without a transaction id, they may not have yet. */
export const isSent = ({ statusInner, txId }: Pick<WalletTransaction, 'statusInner' | 'txId'>): boolean =>
  statusInner === WithdrawRecordStatus.REMITTED && Boolean(txId);

/** Default if the chain is unknown. */
const defaultConfirmations = 3;

/** Status of a deposit or withdrawal. */
export const getDWRecordStatusDesc = (
  { status, statusInner, txId, confirmations }: StatusFields,
  coin: Pick<ChainCoin, 'tradeConfirmation'> | undefined,
  st: Translate,
): string => {
  if (status === undefined) return st('home_scan_decryData_unknown');
  // Despite its name, this status means that a deposit still waits for blocks on the chain. The text counts them.
  if (status === DWRecordStatus.confirmed)
    return st('dw_record_status_confirmed', {
      block: toNumberOrZero(confirmations),
      tradeConfirmation: coin?.tradeConfirmation ?? defaultConfirmations,
    });
  // A withdrawal on the chain isn't complete until it is confirmed. Until then, the user sees that it was sent.
  if (status === DWRecordStatus.withdrawing && isSent({ statusInner, txId }))
    return st('deposit_withdraw_remitted');
  return st(statusTexts[status]);
};

const reasonTexts = new Map<
  unknown,
  | 'withdraw_reject_risky_account'
  | 'withdraw_reject_system_busy'
  | 'withdraw_reject_invalid_address'
  | 'withdraw_reject_raruda'
>([
  [WITHDRAW_REJECT_REASON.riskyAccount, 'withdraw_reject_risky_account'],
  [WITHDRAW_REJECT_REASON.systemBusy, 'withdraw_reject_system_busy'],
  [WITHDRAW_REJECT_REASON.invalidAddress, 'withdraw_reject_invalid_address'],
  [WITHDRAW_REJECT_REASON.walletRejected, 'withdraw_reject_raruda'],
]);

/** Explains the server's reason for rejecting a withdrawal or a deposit. */
export const getWithdrawRejectReason = (reason: unknown, st: Translate): string => {
  if (reason === undefined || reason === null || reason === '') return '--';
  const textId = reasonTexts.get(reason);
  // The app has no texts with a colon in their id: the server can add some for further reasons (`RemoteTranslations`).
  return textId
    ? st(textId)
    : (findText(`withdraw_reject:${String(reason)}`) ?? st('withdraw_reject_unknown'));
};

/** Withdrawals with these statuses have returned the coins to the balance. `RARUDA_REJECTED`: rejected by the wallet. */
const returnedStatuses: ReadonlySet<unknown> = new Set<keyof typeof WithdrawRecordStatus>([
  'REJECTED',
  'RARUDA_REJECTED',
  'CANCELED',
]);

/** Explains why a withdrawal has failed, and whether the coins were returned. */
export const getWithdrawEndDesc = (
  { type, status, statusInner, approvalReason }: FailureFields,
  st: Translate,
): string | undefined => {
  if (type !== 'withdraw') return undefined;
  const hasFailed = status === DWRecordStatus.failed || status === DWRecordStatus.tr_exception;
  const sentences = [
    hasFailed && approvalReason && getWithdrawRejectReason(approvalReason, st),
    returnedStatuses.has(statusInner)
      ? st('dw_record_coins_back')
      : hasFailed && st('dw_record_check_balance'),
  ];
  return sentences.filter(Boolean).join(' ') || undefined;
};

/** Explains why a deposit wasn't credited, if that is known. `minDeposit`: the minimum deposit. */
export const getDepositEndDesc = (
  { type, status, amount, grant, approvalReason }: HistoryRecord,
  minDeposit: { amount: number; text: string } | undefined,
  st: Translate,
): string | undefined => {
  if (type !== 'deposit' || status !== DWRecordStatus.failed) return undefined;
  // `grant` is only set for payments by the exchange, which have a readable comment as reason.
  if (grant !== undefined) return toOptionalText(approvalReason);
  if (approvalReason) return getWithdrawRejectReason(approvalReason, st);
  return minDeposit && Number(amount) < minDeposit.amount
    ? st('deposit_failed_minimum', { min: minDeposit.text })
    : undefined;
};

/**
 * Whether a withdrawal is "processing": nothing was sent yet, as the exchange has too little of the coin, or because of the travel
 * rule. Deposits with this status are being credited.
 */
export const isHeld = ({ type, status }: Pick<WalletTransaction, 'type' | 'status'>): boolean =>
  type === 'withdraw' && (status === DWRecordStatus.processing || status === DWRecordStatus.tr_pending);

/** How the coins were sent: the chain, internally, or by the exchange. `undefined` while the chain is unknown. */
export const transferMethodOf = (
  { isActivityPrize, grant, internal }: Pick<HistoryRecord, 'isActivityPrize' | 'grant' | 'internal'>,
  coin: Pick<ChainCoin, 'protocolDisplay'> | undefined,
  st: Translate,
): string | undefined => {
  if (isActivityPrize) return st('dw_record_prize');
  if (grant !== undefined) return findText(`dw_record_${grant}`) ?? st('dw_record_grant');
  return internal ? st('dw_record_internal') : coin?.protocolDisplay;
};
