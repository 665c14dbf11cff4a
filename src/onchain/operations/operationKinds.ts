import { catchError, defer, map, type Observable, of } from 'rxjs';
import type { SessionParams } from '@/account/verification/SessionParams';
import {
  type BaseTrelmSession,
  TrelmApproveSession,
  TrelmSwapSession,
  TrelmTransferSession,
} from '@/account/verification/transactions/withdrawSessions';
import type { PlainMessageId } from '@/base/texts/translate';
import { amountDedupeKey } from '@/change/amountDedupeKey';
import { type Basis, reliesOn, reliesOnNothing } from '@/change/basis';
import { CancelledSince, type Found } from '@/change/change';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import type { Fields } from '@/network/request/ask';
import { codeOf } from '@/network/request/codeOf';
import type { GasFees } from '@/onchain/records/operations';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import { WalletReportUtils } from '@/onchain/reports';
import { WalletAccountService } from '@/onchain/requests';
import { stillHolds } from '@/onchain/swap/swapQuote';
import type { ChosenFees, Choices, OperationKind } from './choices';

/** What takes one operation at a time. */
export const operationLockKey = 'onchain';

/** What the service says of an operation that it has taken on. */
export interface Taken extends Partial<GasFees> {
  tx_id: string;
  /** Where nothing has come of it. */
  ended?: 'failed' | 'cancelled';
}

interface Kind<Choice> {
  /** Under the wallet's address at the service. */
  path: string;
  /** How the user proves it. What goes nowhere new needs no proof. */
  Session?: new (params: SessionParams<Data>) => BaseTrelmSession<Data>;
  /** What is sent. The proof is about the very same. */
  body: (choice: Choice, id: string) => Fields;
  /** Looks once more before it is sent, when the proof is done. Throws where it shouldn't be sent any more. */
  check?: (choice: Choice) => Observable<true>;
  /** Of a transaction that is there already; a new one is named by the reply. */
  tx_id?: (choice: Choice) => string;
  /** What came of a request whose answer was lost; nothing where the service never got it. */
  find: (choice: Choice, id: string) => Observable<Found<Taken>>;
  /** What the user's confirmation is based on. */
  basis: (choice: Choice) => Basis<Choice>;
  /** By which the next tap is known as the same one: fees and quotes move by themselves. */
  dedupeBy: (choice: Choice) => unknown;
  report: (choice: Choice, taken: Taken) => void;
  /** What the user is told at the end. */
  done: PlainMessageId;
}

const gasOf = ({ base_fee, priority_fee, gas_limit }: ChosenFees) => ({ base_fee, priority_fee, gas_limit });
const sentWith = ({ base_fee, priority_fee, type }: ChosenFees, { tx_id }: Taken) => ({
  tx_id,
  base_fee,
  priority_fee,
  gas_type: type,
});

const noSuchTransaction = '40011100';

/** Each new transaction keeps the id that the app has given it. */
const findNew = (_choice: unknown, client_order_id: string): Observable<Found<Taken>> =>
  WalletAccountService.getAssetHistoryDetail({ client_order_id })
    .ask()
    .pipe(
      map(({ tx_id, status }) =>
        status === 'failed' || status === 'cancelled'
          ? new CancelledSince({ tx_id, ended: status })
          : { tx_id },
      ),
      catchError((error: unknown) => {
        if (codeOf(error) === noSuchTransaction) return of(undefined);
        throw error;
      }),
    );

/** A replacement has no id of its own: the transaction tells whether it came through. */
const findReplaced =
  (isReplaced: (record: HistoryRecord, fees: ChosenFees) => boolean) =>
  ({ record, fees }: Choices['speedUp']): Observable<Taken | undefined> =>
    WalletAccountService.getAssetHistoryDetail({ tx_id: record.tx_id })
      .ask()
      .pipe(map((now) => (isReplaced(now, fees) ? { tx_id: now.tx_id, ...now.gas } : undefined)));

const stateOf = ({ status, gas }: HistoryRecord) => ({
  status,
  base_fee: gas?.base_fee,
  priority_fee: gas?.priority_fee,
});

const replacement = {
  // Another device may have cancelled the transaction, or raised its fees.
  basis: ({ record }: Choices['speedUp']) =>
    reliesOn({
      seen: stateOf(record),
      load: () =>
        defer(() =>
          queries.fetch({
            ...WalletAccountService.getAssetHistoryDetail({ tx_id: record.tx_id }),
            freshFor: 0,
          }),
        ).pipe(map(stateOf)),
    }),
  body: ({ record, fees }: Choices['speedUp']) => ({
    tx_id: record.tx_id,
    base_fee: fees.base_fee,
    priority_fee: fees.priority_fee,
  }),
  tx_id: ({ record }: Choices['speedUp']) => record.tx_id,
  dedupeBy: ({ record }: Choices['speedUp']) => record.tx_id,
};
const feesIn = ({ fees }: Choices['speedUp'], { base_fee, priority_fee }: Taken): GasFees => ({
  base_fee: base_fee ?? fees.base_fee,
  priority_fee: priority_fee ?? fees.priority_fee,
});
const isSame = (one: string | undefined, other: string) => new SafeDecimal(one ?? 'NaN').equals(other);

// By what the next try of what moves money is known as the same one.
type RouteWish = Pick<Choices['swap']['quote'], 'in_token' | 'out_token' | 'in_amount'>;
/** `share`: percent of what there was. */
export const swapWishOf = ({ in_token, out_token, in_amount }: RouteWish, share?: string) => [
  in_token,
  out_token,
  amountDedupeKey(in_amount, share),
];
type SendWish = Pick<Choices['send'], 'token'> & { to_address?: string; amount?: string };
export const sendWishOf = ({ token, to_address, amount }: SendWish) => [
  token.token_address,
  to_address,
  amount,
];
export const transferDedupeKeyOf = ({ token, amount }: Omit<SendWish, 'to_address'>) => [
  token.token_address,
  amount,
];

/** All that users do with their wallet, but for how it looks: that stands in `operationFaces`. */
export const operationKinds: { [Name in OperationKind]: Kind<Choices[Name]> } = {
  swap: {
    path: 'swap',
    Session: TrelmSwapSession<Data>,
    body: ({ quote, fees }, client_order_id) => ({
      client_order_id,
      in_token: quote.in_token,
      out_token: quote.out_token,
      in_amount: quote.in_amount,
      min_out_amount: quote.min_out_amount,
      slippage: quote.slippage,
      ...(quote.contract_address && { contract_address: quote.contract_address }),
      ...gasOf(fees),
    }),
    check: ({ quote }) => stillHolds(quote),
    find: findNew,
    basis: () => reliesOnNothing('`check` compares the quote'),
    dedupeBy: ({ quote, share }) => swapWishOf(quote, share),
    report: ({ fees, quote, is_auto }, taken) =>
      WalletReportUtils.reportSwapSubmit(sentWith(fees, taken), is_auto, quote.slippage),
    done: 'onchain_done_swap',
  },
  approve: {
    path: 'approve',
    Session: TrelmApproveSession<Data>,
    body: ({ token, spender_address, amount, fees }, client_order_id) => ({
      client_order_id,
      token_address: token.token_address,
      spender_address,
      amount,
      ...gasOf(fees),
    }),
    find: findNew,
    basis: () => reliesOnNothing('replaces the last allowance'),
    dedupeBy: ({ token, spender_address, amount }) => [token.token_address, spender_address, amount],
    report: () => {},
    done: 'onchain_done_approve',
  },
  send: {
    path: 'transfer',
    Session: TrelmTransferSession<Data>,
    body: ({ token, to_address, amount, fees }, client_order_id) => ({
      client_order_id,
      token_address: token.token_address,
      to_address,
      amount,
      ...gasOf(fees),
    }),
    find: findNew,
    basis: () => reliesOnNothing('sends the typed amount to the typed address'),
    dedupeBy: sendWishOf,
    report: ({ fees, token }, taken) =>
      WalletReportUtils.reportClickWithdrawAction(sentWith(fees, taken), token.symbol),
    done: 'onchain_done_send',
  },
  toExchange: {
    path: 'transfer',
    body: ({ token, amount, fees }, client_order_id) => ({
      to_type: 'velkor_deposit',
      client_order_id,
      token_address: token.token_address,
      amount,
      ...gasOf(fees),
    }),
    find: findNew,
    basis: () => reliesOnNothing('moves the typed amount'),
    dedupeBy: transferDedupeKeyOf,
    report: ({ fees, token }, taken) =>
      WalletReportUtils.reportClickWithdrawAction(sentWith(fees, taken), token.symbol, true),
    done: 'onchain_done_to_exchange',
  },
  speedUp: {
    ...replacement,
    path: 'accelerate_tx',
    find: findReplaced(
      ({ gas }, fees) => isSame(gas?.base_fee, fees.base_fee) && isSame(gas?.priority_fee, fees.priority_fee),
    ),
    report: (choice, taken) => WalletReportUtils.reportTxAcc(taken.tx_id, feesIn(choice, taken)),
    done: 'onchain_done_speed_up',
  },
  cancel: {
    ...replacement,
    path: 'cancel_tx',
    find: findReplaced(({ status }) => status === 'cancelling' || status === 'cancelled'),
    report: (choice, taken) => WalletReportUtils.reportTxCancel(taken.tx_id, feesIn(choice, taken)),
    done: 'onchain_done_cancel',
  },
};
