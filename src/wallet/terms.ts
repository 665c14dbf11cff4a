import {
  type Data,
  decimalTextField,
  defineRecord,
  flag,
  id,
  optional,
  text,
  time,
  toNumberOrNaN,
  toOptionalNumber,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { isRecord } from '@/network/values';

// Terms of deposits, withdrawals and their coins

const { read: readFlag } = flag();
const { read: readOptionalFlag } = optional(flag());

/**
 * Status of a deposit or withdrawal in the app. `confirmed`: still waits for more blocks on the chain. `irregular` and `tr_…`:
 * stopped by the travel rule, see `travelRule.ts`.
 */
export const DWRecordStatus = stringEnum(
  'reviewing',
  'processing',
  'confirmed',
  'withdrawing',
  'complete',
  'failed',
  'canceled',
  'risk',
  'returned',
  'irregular',
  'tr_pending',
  'tr_exception',
);
export type DWRecordStatus = keyof typeof DWRecordStatus;

const finalStates: ReadonlySet<unknown> = new Set([
  DWRecordStatus.complete,
  DWRecordStatus.failed,
  DWRecordStatus.canceled,
  DWRecordStatus.returned,
]);
/** Whether the status can still change. */
export const isPending = ({ status }: { status: unknown }): boolean => !finalStates.has(status);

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

type ServerState = keyof typeof DepositRecordStatus | keyof typeof WithdrawRecordStatus;

const stateOf = (state: unknown) => toOptionalText(state)?.toUpperCase();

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
  } satisfies Record<ServerState, DWRecordStatus>),
);
export const DWUtils = {
  /** Converts a server status into the displayed one; `undefined` if this version doesn't know it. */
  convertState: (state: unknown): DWRecordStatus | undefined => displayedStatuses.get(stateOf(state)),
};

const cancellable: ReadonlySet<unknown> = new Set([
  WithdrawRecordStatus.APPLIED,
  WithdrawRecordStatus.SHORTAGE,
]);

const reasonOf = (record: Data) => {
  if ('reason' in record) return record.reason;
  return stateOf(record.status) === WithdrawRecordStatus.RARUDA_REJECTED
    ? WITHDRAW_REJECT_REASON.walletRejected
    : undefined;
};

/** Deposits have the type "deposit" or "DEPOSIT". All other types are withdrawals. */
export const dwTypeOf = (type: unknown) =>
  /deposit/i.test(toOptionalText(type) ?? '') ? 'deposit' : 'withdraw';

const readCommonFields = defineRecord({
  id: id(),
  txId: text('txid'),
  currency: id(),
  timestamp: time(),
  type: { read: dwTypeOf },
  amount: decimalTextField(),
  address: text(),
  tag: text(),
});

/** Parses a record of the older service. Its `status` is the server's, which `toTransaction` returns as `statusInner`. */
export const toOlderTransaction = (record: Data) => ({
  ...readCommonFields(record),
  fee: toOptionalText(record.fee),
  status: record.status,
});

export const toTransaction = (record: Data) => ({
  ...readCommonFields(record),
  fee: toOptionalText(toRecordOrEmpty(record.fee).cost),
  internal: readFlag(record.internal),
  confirmations: record.confirmations,
  /** The server's status, from which `status` is derived. */
  statusInner: record.status,
  status: DWUtils.convertState(record.status),
  canCancel: cancellable.has(stateOf(record.status)),
  /** Why a withdrawal was rejected: one of `WITHDRAW_REJECT_REASON`, or another reason of the server. */
  approvalReason: reasonOf(record),
  reasonInner: record.reason,
});
export type WalletTransaction = ReturnType<typeof toTransaction>;

/** Reads a limit. `null` means that there is none: it is missing, empty or the number 0. */
const readLimit = (value: unknown): number | null => (value ? (toOptionalNumber(value) ?? null) : null);

const limitsOf = ({ limits, precision }: Data) => {
  const byDirection = toRecordOrEmpty(limits);
  const decimals = toOptionalNumber(precision);
  const [deposit, withdraw] = [byDirection.deposit, byDirection.withdraw].map((directionLimits) =>
    isRecord(directionLimits) ? directionLimits : undefined,
  );
  return {
    ...(deposit && { deposit: { max: null, daily: null, min: readLimit(deposit.min) } }),
    ...(withdraw && {
      withdraw: {
        max: readLimit(withdraw.max),
        daily: readLimit(withdraw.daily_max),
        min: readLimit(withdraw.min),
      },
      // No page uses these limits at present.
      kycWithdraw: {
        max: readLimit(withdraw.kyc_max),
        daily: readLimit(withdraw.kyc_daily_max),
        min: readLimit(withdraw.kyc_min),
      },
    }),
    ...(decimals !== undefined && { precision: { deposit: null, withdraw: decimals } }),
  };
};

/** Displayed name of a network. Coins on their own chain have no protocol, so the coin's name is used. */
export const parseProtocolToDisplay = (name: string, protocol: string): string => protocol || name;

/** Parses a coin on one of its chains. */
export const resolveDWCoins = (coin: Data) => {
  const [name, protocol, supportedTypes] = [
    String(coin.name),
    String(coin.protocol ?? ''),
    String(coin.tx_type ?? '').toUpperCase(),
  ];
  return {
    display_name: toOptionalText(coin.display_name) ?? name,
    /** The coin on any chain: "USDT". */
    coinName: name,
    /** The coin on this chain: "USDT_TRC20". */
    currency: String(coin.code),
    fee: toOptionalText(coin.fee),
    limits: coin.limits ? limitsOf(coin) : undefined,
    fullName: toOptionalText(coin.full_name) ?? name,
    protocol,
    protocolDisplay: parseProtocolToDisplay(name, protocol),
    /** `undefined` if the server omits it. */
    withdrawPrecision: toOptionalNumber(coin.precision),
    supportDeposit: supportedTypes.includes('DEPOSIT'),
    supportWithdraw: supportedTypes.includes('WITHDRAW'),
    /** The exchange has too little of the coin at present, so withdrawals are delayed. */
    noReserve: readFlag(coin.no_reserve),
    maintain: readFlag(coin.maintain),
    /** Number of blocks after which a deposit is credited. */
    tradeConfirmation: toNumberOrNaN(coin.trade_confirmation),
    /** Whether addresses can have a memo. Treat `undefined` like true: the server doesn't know. */
    withdraw_memo: readOptionalFlag(coin.has_tag),
    /** Whether deposits are open now. Forms check this and `withdraw_enabled`, not `supportDeposit` and `supportWithdraw`. */
    deposit_enabled: readFlag(coin.deposit),
    withdraw_enabled: readFlag(coin.withdraw),
    contract_address: toOptionalText(coin.contract_address),
    /** Days for which new deposits can be traded, but not withdrawn. `undefined` or 0 for most coins. */
    tPlusNDays: toOptionalNumber(coin.tplusn_days),
    wallet_type: coin.wallet_type,
  };
};
export type WalletCoin = ReturnType<typeof resolveDWCoins>;
