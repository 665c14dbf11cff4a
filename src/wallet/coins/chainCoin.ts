import {
  type Data,
  flag,
  optional,
  toNumberOrNaN,
  toOptionalNumber,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { isRecord } from '@/network/values';

const { read: readFlag } = flag();
const { read: readOptionalFlag } = optional(flag());

/** Reads a limit. `null` if there is none: servers then omit the field, or send an empty text or the number 0. */
const readLimit = (value: unknown): number | null => (value ? (toOptionalNumber(value) ?? null) : null);

/** Limits of the coin. The app only uses `deposit.min` and `withdraw.min`. `withdrawal/quotas.ts` loads the user's maximum. */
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

/** Parses the server's record of a coin on one of its chains, for deposits and withdrawals ("DW"). */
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
export type ChainCoin = ReturnType<typeof resolveDWCoins>;
