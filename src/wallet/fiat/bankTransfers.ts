import { map, type Observable } from 'rxjs';
import { CancelledSince } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import {
  bound,
  dataOf,
  defineRecord,
  figureText,
  flag,
  id as idField,
  recordsOf,
  requireList,
  text,
  textOf,
  texts,
  time,
  word,
} from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { askWithBody, type Fields, hosts, question, sendChange } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';

/** Those who take the money for the exchange and ask little of the user. There can be others. */
export enum PaymentCompany {
  AlchemyPay = 'AlchemyPay',
  BetcatPay = 'BetcatPay',
}

/** How far the bank's check of the user's details is. */
export enum BankInfoStatus {
  UN_APPLY = 'UN_APPLY',
  PENDING = 'PENDING',
  ADDRESS_INIT = 'ADDRESS_INIT',
  ADDRESS_PENDING = 'ADDRESS_PENDING',
  ADDRESS_REJECT = 'ADDRESS_REJECT',
}

const toChannel = defineRecord({
  ...texts('company', 'name', 'fiat'),
  min: figureText(),
  max: bound(),
  isAvailable: flag('country_available'),
  /** The id of the company's own text for those who can't use it. */
  disabledToast: text(),
});
/** A way to send money from a bank. */
export type BankChannel = ReturnType<typeof toChannel>;

export const toBank = (answer: unknown) => {
  const { beneficiary, beneficiary_bank } = dataOf(answer);
  const { name, address1, address2 } = dataOf(beneficiary);
  const { iban, bic } = dataOf(beneficiary_bank);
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
  ...texts('fiatCoin', 'coin', 'url', 'clientOrderId'),
  fiatAmount: figureText(),
  amount: figureText(),
  id: idField('order_id'),
  time: time('create_time'),
  status: word(['pending', 'processing', 'success', 'failed']),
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
    question(`${hosts().fiatUnionHost}/market/channels/bank`, {}, { authType: AuthType.None }).pipe(
      map((channels) => requireList(channels).map(toChannel)),
    ),
};
/** None until they are known. */
export const useBankChannel = (): BankChannel[] => useQuery(bankChannels).data ?? [];

export const bankDetails = (company: string): Question<BankDetails> => ({
  key: ['bank', 'details', company],
  ask: () =>
    askWithBody(`${placeOf(company)}/banks/`, {}, spot).pipe(
      map((answer) => {
        const bank = toBank(answer);
        // Nobody announces money for an account that isn't told.
        if (!Object.values(bank).some(Boolean)) throw malformedReplyError(undefined);
        return bank;
      }),
    ),
});
/** What a dollar costs in the company's currency. */
export const bankRate = (company: string): Question<string | undefined> => ({
  key: ['bank', 'rate', company],
  ask: () =>
    question(`${placeOf(company)}/exchange-rate/`, {}, spot).pipe(
      map((answer) => textOf(dataOf(answer).exchange_rate)),
    ),
});

/** For money that is worth about a dollar, both ways round lie as near: a hundredth is no hint. */
const clearlyNearer = 0.01;
/** The same where companies tell what their money is worth in dollars instead: it lies nearer to the `usual` price then. */
export const asDollarPrice = (told: string, usual: number | undefined): string => {
  const turned = new SafeDecimal(1).div(told);
  const distanceOf = (rate: Numeric) => Math.abs(Math.log(Number(rate) / Number(usual)));
  return distanceOf(turned) + clearlyNearer < distanceOf(told)
    ? turned.toSignificantDigits(10).toFixed()
    : told;
};

const getDepositOrders = (company: string): Observable<BankDeposit[]> =>
  question(`${placeOf(company)}/deposits/`, {}, spot).pipe(
    map((answer) => recordsOf(dataOf(answer).records).map(toDeposit)),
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
  sendChange(
    `${placeOf(company)}/deposits/`,
    { fiat_amount: amount, fiat_coin: coin, force },
    { ...spot, once: id },
  ).pipe(map(toDeposit));
/** What came of an order whose answer was lost. */
export const findOrder = ({ company, amount, coin }: Announcement, sent: SentRequest) =>
  getDepositOrders(company).pipe(
    map((orders) => {
      const marks = { id: 'id', ownId: 'clientOrderId', time: 'time' } as const;
      const found = findCreatedRecord(orders, sent, marks, { fiatAmount: amount, fiatCoin: coin });
      return found?.status === 'failed' ? new CancelledSince(found) : found;
    }),
  );

export const bankInformation: Question<string> = {
  key: ['bank', 'information'],
  ask: () =>
    question(`${hosts().fiatUnionHost}/bank/information`).pipe(
      map((answer) => textOf(dataOf(answer).status) ?? BankInfoStatus.UN_APPLY),
    ),
};
export const saveBankAddress = (address: Fields) =>
  sendChange(`${hosts().fiatUnionHost}/bank/information`, address);
