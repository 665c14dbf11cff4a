import {
  type Data,
  decimalTextField,
  defineRecord,
  flag,
  id,
  text,
  time,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';

// Records of deposits and withdrawals. "DW" stands for both.

const { read: readFlag } = flag();

/** Status of a deposit or withdrawal in the app. `displayedStatuses` converts the server's, which is in capitals. */
export const DWRecordStatus = stringEnum(
  'reviewing',
  'processing',
  // Despite its name: the chain is still confirming the deposit. The server's `CONFIRMED` is `complete` here.
  'confirmed',
  'withdrawing',
  'complete',
  'failed',
  'canceled',
  'risk',
  'returned',
  // These three were stopped by the travel rule: see `travelRule.ts`.
  'irregular',
  'tr_pending',
  'tr_exception',
);
export type DWRecordStatus = keyof typeof DWRecordStatus;

const finalStatuses: ReadonlySet<unknown> = new Set([
  DWRecordStatus.complete,
  DWRecordStatus.failed,
  DWRecordStatus.canceled,
  DWRecordStatus.returned,
]);
/** Whether the status can still change. */
export const isPending = ({ status }: { status: unknown }): boolean => !finalStatuses.has(status);

/** Status of a deposit on the server. */
export const DepositRecordStatus = stringEnum(
  'NOTIFIED',
  'RECEIVED',
  'CONFIRMED',
  'CHECKING',
  'ABNORMAL',
  'RISKY',
  'RETURNED',
  'TR_IRREGULAR',
);

/**
 * Status of a withdrawal on the server. `SHORTAGE`: waits until the exchange has enough of the coin; `RARUDA_REJECTED`: rejected
 * by the wallet; `TR_…`: stopped by the travel rule.
 */
export const WithdrawRecordStatus = stringEnum(
  'APPLIED',
  'APPROVED',
  'REMITTED',
  'FINISHED',
  'REJECTED',
  'FAILED',
  'CANCELED',
  'SHORTAGE',
  'RARUDA_REJECTED',
  'TR_PENDING',
  'TR_EXCEPTION',
);

export const WITHDRAW_REJECT_REASON = stringEnum(
  'walletRejected',
  'riskyAccount',
  'systemBusy',
  'invalidAddress',
);

type ServerStatus = keyof typeof DepositRecordStatus | keyof typeof WithdrawRecordStatus;

const toServerStatus = (status: unknown) => toOptionalText(status)?.toUpperCase();

const displayedStatuses = new Map<unknown, DWRecordStatus>(
  Object.entries<DWRecordStatus>({
    // Deposits are "NOTIFIED" while the chain confirms them, "RECEIVED" while they are credited, and then "CONFIRMED".
    NOTIFIED: 'confirmed',
    RECEIVED: 'processing',
    CONFIRMED: 'complete',
    FINISHED: 'complete',
    CHECKING: 'reviewing',
    APPLIED: 'reviewing',
    APPROVED: 'withdrawing',
    REMITTED: 'withdrawing',
    SHORTAGE: 'processing',
    REJECTED: 'failed',
    ABNORMAL: 'failed',
    FAILED: 'failed',
    RARUDA_REJECTED: 'failed',
    CANCELED: 'canceled',
    RISKY: 'risk',
    RETURNED: 'returned',
    TR_IRREGULAR: 'irregular',
    TR_EXCEPTION: 'tr_exception',
    TR_PENDING: 'tr_pending',
  } satisfies Record<ServerStatus, DWRecordStatus>),
);
export const DWUtils = {
  /** Converts a server status into the displayed one; `undefined` if this version doesn't know it. */
  convertState: (serverStatus: unknown): DWRecordStatus | undefined =>
    displayedStatuses.get(toServerStatus(serverStatus)),
};

const cancellable: ReadonlySet<unknown> = new Set([
  WithdrawRecordStatus.APPLIED,
  WithdrawRecordStatus.SHORTAGE,
]);

const reasonOf = (record: Data) => {
  if ('reason' in record) return record.reason;
  return toServerStatus(record.status) === WithdrawRecordStatus.RARUDA_REJECTED
    ? WITHDRAW_REJECT_REASON.walletRejected
    : undefined;
};

/** Deposits have the type "deposit" or "DEPOSIT". All other types are withdrawals. */
export const dwTypeOf = (type: unknown) =>
  /deposit/i.test(toOptionalText(type) ?? '') ? 'deposit' : 'withdraw';

/** Fields that all versions of the service have in common. */
export const readCommonFields = defineRecord({
  id: id(),
  txId: text('txid'),
  currency: id(),
  timestamp: time(),
  type: { read: dwTypeOf },
  amount: decimalTextField(),
  address: text(),
  tag: text(),
});

export const toTransaction = (record: Data) => ({
  ...readCommonFields(record),
  fee: toOptionalText(toRecordOrEmpty(record.fee).cost),
  internal: readFlag(record.internal),
  confirmations: record.confirmations,
  /** The server's status. */
  statusInner: record.status,
  /** The app's status. */
  status: DWUtils.convertState(record.status),
  canCancel: cancellable.has(toServerStatus(record.status)),
  /** Why a withdrawal was rejected: one of `WITHDRAW_REJECT_REASON`, or another reason of the server. */
  approvalReason: reasonOf(record),
  reasonInner: record.reason,
});
export type WalletTransaction = ReturnType<typeof toTransaction>;
