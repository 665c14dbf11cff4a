import { map, type Observable } from 'rxjs';
import { CancelledSince } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import {
  decimalTextField,
  defineRecord,
  enumValue,
  flag,
  id as idField,
  optionalLimit,
  requireList,
  text,
  texts,
  time,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import { type Fields, hosts, queryWithBody, sendChange, sendQuery } from '@/network/request/requests';

// Deposits of money, such as euros, by bank transfer through a payment company. The user first announces a transfer in the app,
// which creates a `BankDeposit` on the server, and then sends the money at the bank. The company pays it out in a coin.

/**
 * Payment companies that require less from the user than the others: see `depositObstacleOf`. `bankChannels` loads the list of all
 * companies.
 */
export enum PaymentCompany {
  AlchemyPay = 'AlchemyPay',
  BetcatPay = 'BetcatPay',
}

/** Some banks check the user's application and address before the first transfer. Statuses that aren't listed allow transfers. */
export enum BankInfoStatus {
  /** The user hasn't applied, and needn't: transfers are possible. */
  UN_APPLY = 'UN_APPLY',
  /** The bank is checking the application. */
  PENDING = 'PENDING',
  /** The user hasn't entered an address yet. */
  ADDRESS_INIT = 'ADDRESS_INIT',
  ADDRESS_PENDING = 'ADDRESS_PENDING',
  ADDRESS_REJECT = 'ADDRESS_REJECT',
}

const toChannel = defineRecord({
  ...texts('company', 'name', 'fiat'),
  /** Limits of a transfer, in `fiat`. */
  min: decimalTextField(),
  max: optionalLimit(),
  isAvailable: flag('country_available'),
  /** Text id of the company's own explanation if it isn't available. */
  disabledToast: text(),
});
/** A payment company for bank transfers. */
export type BankChannel = ReturnType<typeof toChannel>;

export const toBank = (response: unknown) => {
  const { beneficiary, beneficiary_bank } = toRecordOrEmpty(response);
  const { name, address1, address2 } = toRecordOrEmpty(beneficiary);
  const { iban, bic } = toRecordOrEmpty(beneficiary_bank);
  return {
    name: toOptionalText(name),
    address: [address1, address2].map(toOptionalText).filter(Boolean).join(' '),
    iban: toOptionalText(iban),
    bic: toOptionalText(bic),
  };
};
/** Bank account for the transfer. */
export type BankDetails = ReturnType<typeof toBank>;

const toDeposit = defineRecord({
  ...texts('url', 'clientOrderId'),
  /** The transferred money. */
  fiatAmount: decimalTextField(),
  fiatCoin: text(),
  /** What the user receives for it, such as USDT. */
  amount: decimalTextField(),
  coin: text(),
  id: idField('order_id'),
  time: time('create_time'),
  status: enumValue(['pending', 'processing', 'success', 'failed']),
});
/** A transfer that the user has announced. */
export type BankDeposit = ReturnType<typeof toDeposit>;

/** Bank transfers take up to a week with holidays. */
const maxTransferTime = 10 * day;
/**
 * Whether money can still arrive. The server learns only from the bank that the user has sent it, so an announced transfer may be
 * on its way.
 */
export const canStillArrive = ({ status, time: announcedAt }: BankDeposit): boolean => {
  // Also true while the transfer is being processed, and for a status that this version doesn't know.
  if (status !== 'pending') return status !== 'success' && status !== 'failed';
  const isOverdue = now() - announcedAt > maxTransferTime;
  return !isOverdue;
};

const spotAuth = { authType: AuthType.Spot };
/** Base URL of a payment company. All companies have the same endpoints. */
const baseUrlOf = (company: string) =>
  `${hosts().walletApiHost}/fbo/${encodeURIComponent(company.toLowerCase())}`;

export const bankChannels: ServerQuery<BankChannel[]> = {
  key: ['bank', 'channels'],
  queryFn: () =>
    sendQuery(`${hosts().fiatUnionHost}/market/channels/bank`, {}, { authType: AuthType.None }).pipe(
      map((channels) => requireList(channels).map(toChannel)),
    ),
};
/** Empty while loading. */
export const useBankChannel = (): BankChannel[] => useQuery(bankChannels).data ?? [];

export const bankDetails = (company: string): ServerQuery<BankDetails> => ({
  key: ['bank', 'details', company],
  queryFn: () =>
    queryWithBody(`${baseUrlOf(company)}/banks/`, {}, spotAuth).pipe(
      map((response) => {
        const bank = toBank(response);
        // Without account details, no transfer can be announced. `undefined`: the error doesn't quote the response.
        if (!Object.values(bank).some(Boolean)) throw malformedReplyError(undefined);
        return bank;
      }),
    ),
});
/** Price of a US dollar in the company's currency. Some companies send the inverse: `toDollarPrice` corrects that. */
export const bankRate = (company: string): ServerQuery<string | undefined> => ({
  key: ['bank', 'rate', company],
  queryFn: () =>
    sendQuery(`${baseUrlOf(company)}/exchange-rate/`, {}, spotAuth).pipe(
      map((response) => toOptionalText(toRecordOrEmpty(response).exchange_rate)),
    ),
});

/** For currencies worth about a dollar, both directions of the rate are similar. Smaller relative differences are ignored. */
const minDifference = 0.01;
/**
 * Price of a US dollar in the company's currency. Some companies send the inverse as `quotedRate`: it is inverted if that brings
 * it closer to `marketRate`.
 */
export const toDollarPrice = (quotedRate: string, marketRate: number): string => {
  const invertedRate = new SafeDecimal(1).div(quotedRate);
  const distanceOf = (rate: Numeric) => Math.abs(Math.log(Number(rate) / marketRate));
  return distanceOf(invertedRate) + minDifference < distanceOf(quotedRate)
    ? invertedRate.toSignificantDigits(10).toFixed()
    : quotedRate;
};

const getDepositOrders = (company: string): Observable<BankDeposit[]> =>
  sendQuery(`${baseUrlOf(company)}/deposits/`, {}, spotAuth).pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).records).map(toDeposit)),
  );
export const bankDeposits = (company: string): ServerQuery<BankDeposit[]> => ({
  key: ['bank', 'deposits', company],
  queryFn: () => getDepositOrders(company),
});

/** Input for a new transfer. `amount` and `coin` are the `fiatAmount` and `fiatCoin` of a `BankDeposit`, such as 100 "EUR". */
export interface Announcement {
  company: string;
  amount: string;
  coin: string;
}
/** Announces a transfer. Unless `force` is set, the server rejects a second one with the same amount. */
export const createOrder = ({ company, amount, coin }: Announcement, force: boolean, id: string) =>
  sendChange(
    `${baseUrlOf(company)}/deposits/`,
    { fiat_amount: amount, fiat_coin: coin, force },
    { ...spotAuth, once: id },
  ).pipe(map(toDeposit));
/** Finds the transfer of a request after a lost response. */
export const findBankDeposit = ({ company, amount, coin }: Announcement, sentRequest: SentRequest) =>
  getDepositOrders(company).pipe(
    map((deposits) => {
      const fieldNames = { id: 'id', requestId: 'clientOrderId', time: 'time' } as const;
      const createdDeposit = findCreatedRecord(deposits, sentRequest, fieldNames, {
        fiatAmount: amount,
        fiatCoin: coin,
      });
      // A failed transfer counts as cancelled, so that repeating it sends a new request.
      return createdDeposit?.status === 'failed' ? new CancelledSince(createdDeposit) : createdDeposit;
    }),
  );

/** The user's `BankInfoStatus`, or another status, which is no obstacle to transfers. */
export const bankInformation: ServerQuery<string> = {
  key: ['bank', 'information'],
  queryFn: () =>
    sendQuery(`${hosts().fiatUnionHost}/bank/information`).pipe(
      map((response) => toOptionalText(toRecordOrEmpty(response).status) ?? BankInfoStatus.UN_APPLY),
    ),
};
export const saveBankAddress = (address: Fields) =>
  sendChange(`${hosts().fiatUnionHost}/bank/information`, address);
