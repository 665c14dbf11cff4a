import { map, type Observable } from 'rxjs';
import { findSent, type Sent } from '@/component/change/findSent';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';
import {
  type Data,
  defineRecord,
  numberOf,
  oneOf,
  recordsOf,
  text,
  textOf,
  texts,
} from '@/trade_api/orders/fields';
import { askWithBody, type Fields, hosts, question, sendChange } from '@/trade_api/requests';

/** Those who take the money for the exchange and ask little of the user. There can be others. */
export enum PaymentCompany {
  AlchemyPay = 'AlchemyPay',
  BetcatPay = 'BetcatPay',
}

/** What has come of the facts that a bank wants to know. A state that is not named here is none of them. */
export enum BankInfoStatus {
  UN_APPLY = 'UN_APPLY',
  PENDING = 'PENDING',
  ADDRESS_INIT = 'ADDRESS_INIT',
  ADDRESS_PENDING = 'ADDRESS_PENDING',
  ADDRESS_REJECT = 'ADDRESS_REJECT',
}

const toChannel = defineRecord({
  ...texts('company', 'name', 'fiat', 'min', 'max'),
  isAvailable: { from: 'country_available', read: (value) => value === true },
  /** The id of the company's own text for those who can't use it. */
  disabledToast: text(),
});
/** A way to send money from a bank. */
export type BankChannel = ReturnType<typeof toChannel>;

const record = (value: unknown): Data => (isRecord(value) ? value : {});
export const toBank = ({ beneficiary, beneficiary_bank }: Data) => {
  const { name, address1, address2 } = record(beneficiary);
  const { iban, bic } = record(beneficiary_bank);
  return {
    name: textOf(name),
    address: [address1, address2].map(textOf).filter(Boolean).join(' '),
    iban: textOf(iban),
    bic: textOf(bic),
  };
};
/** Where the money goes. */
export type BankDetails = ReturnType<typeof toBank>;

const toDeposit = defineRecord({
  ...texts('fiatCoin', 'fiatAmount', 'coin', 'amount', 'url', 'clientOrderId'),
  id: { from: 'order_id', read: (value) => textOf(value) ?? '' },
  time: { from: 'create_time', read: numberOf },
  status: oneOf(
    { pending: 'pending', processing: 'processing', success: 'success', failed: 'failed' },
    'processing',
  ),
});
/** Money that the user has announced. */
export type BankDeposit = ReturnType<typeof toDeposit>;

const spot = { authType: AuthType.Spot };
/** All companies speak the same language, each on a path of its own. */
const placeOf = (company: string) =>
  `${hosts().walletApiHost}/fbo/${encodeURIComponent(company.toLowerCase())}`;

export const bankChannels: Question<BankChannel[]> = {
  key: ['bank', 'channels'],
  ask: () =>
    question<unknown>(`${hosts().fiatUnionHost}/market/channels/bank`, {}, { authType: AuthType.None }).pipe(
      map((channels) => recordsOf(channels).map(toChannel)),
    ),
};
/** None until they are known. */
export const useBankChannel = (): BankChannel[] => useQuery(bankChannels).data ?? [];

export const bankDetails = (company: string): Question<BankDetails> => ({
  key: ['bank', 'details', company],
  ask: () => askWithBody<Data>(`${placeOf(company)}/banks/`, {}, spot).pipe(map(toBank)),
});
/** What a dollar costs in the company's currency. */
export const bankRate = (company: string): Question<string | undefined> => ({
  key: ['bank', 'rate', company],
  ask: () =>
    question<Data>(`${placeOf(company)}/exchange-rate/`, {}, spot).pipe(
      map(({ exchange_rate }) => textOf(exchange_rate)),
    ),
});

const getDepositOrders = (company: string): Observable<BankDeposit[]> =>
  question<Data>(`${placeOf(company)}/deposits/`, {}, spot).pipe(
    map(({ records }) => recordsOf(records).map(toDeposit)),
  );
export const bankDeposits = (company: string): Question<BankDeposit[]> => ({
  key: ['bank', 'deposits', company],
  ask: () => getDepositOrders(company),
});

/** What a user announces to send. */
export interface Announcement {
  company: string;
  amount: string;
  coin: string;
}
/** `force` says that a second transfer of the same amount is meant. */
export const createOrder = ({ company, amount, coin }: Announcement, force: boolean, id: string) =>
  sendChange<Data>(
    `${placeOf(company)}/deposits/`,
    { fiat_amount: amount, fiat_coin: coin, force },
    { ...spot, once: id },
  ).pipe(map(toDeposit));
/** What came of an order whose answer was lost. */
export const findOrder = ({ company, amount, coin }: Announcement, sent: Sent) =>
  getDepositOrders(company).pipe(
    map((orders) =>
      findSent(
        orders,
        sent,
        { id: 'id', ownId: 'clientOrderId', time: 'time' },
        { fiatAmount: amount, fiatCoin: coin },
      ),
    ),
  );

export const bankInformation: Question<string> = {
  key: ['bank', 'information'],
  ask: () =>
    question<Data>(`${hosts().fiatUnionHost}/bank/information`).pipe(
      map(({ status }) => textOf(status) ?? BankInfoStatus.UN_APPLY),
    ),
};
export const saveBankAddress = (address: Fields) =>
  sendChange<unknown>(`${hosts().fiatUnionHost}/bank/information`, address);
