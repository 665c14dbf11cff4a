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
import { CancelledSince, type SearchResult, type VerifiedRequest } from '@/change/change';
import { expectUnchanged, noPrecondition, type Precondition } from '@/change/precondition';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import type { Fields } from '@/network/request/requests';
import type { GasFees } from '@/onchain/records/operations';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import { WalletReportUtils } from '@/onchain/reports';
import { WalletAccountService } from '@/onchain/requests';
import { requireQuoteStillValid } from '@/onchain/swap/swapQuote';
import type { ChosenFees, OperationChoices, OperationKind } from './choices';

// Operations of the user's on-chain wallet, which is separate from the account at the exchange:
//
// - `swap` exchanges a token for another one. Before that, `approve` allows the swap contract to spend the token, up to an amount.
// - `send` transfers tokens to any address, `toExchange` to the user's account at the exchange.
// - `speedUp` and `cancel` replace a pending transaction.
//
// `operationKinds` below describes the request of each.

/** Only one operation runs at a time. */
export const operationLockKey = 'onchain';

/** The server's response to an accepted operation. */
export interface AcceptedOperation extends Partial<GasFees> {
  tx_id: string;
  /** Set if the operation has ended without success. */
  ended?: 'failed' | 'cancelled';
}

type VerifiedOperation = VerifiedRequest<AcceptedOperation>;

interface Kind<Choice> {
  /** Endpoint of the wallet service. */
  path: string;
  /** Session that verifies the operation. Only transfers to the user's exchange account and replacements need none. */
  Session?: new (params: SessionParams<VerifiedOperation>) => BaseTrelmSession<VerifiedOperation>;
  /** Request body. The verification contains the same data. */
  body: (choice: Choice, id: string) => Fields;
  /** Runs after the verification, before sending. Throws if the operation must not be sent any more. */
  check?: (choice: Choice) => Observable<true>;
  /** Id of the pending transaction that is replaced. New transactions get theirs from the response. */
  replacedIdOf?: (choice: Choice) => string;
  /** Finds the operation after a lost response; `undefined` if the server never received it. */
  find: (choice: Choice, id: string) => Observable<SearchResult<AcceptedOperation>>;
  precondition: (choice: Choice) => Precondition;
  /** Identifies a retry. Leaves out fees and quotes, which change by themselves. */
  dedupeBy: (choice: Choice) => unknown;
  report: (choice: Choice, accepted: AcceptedOperation) => void;
  successText: PlainMessageId;
}

const gasOf = ({ base_fee, priority_fee, gas_limit }: ChosenFees) => ({ base_fee, priority_fee, gas_limit });
const reportFieldsOf = ({ base_fee, priority_fee, type }: ChosenFees, { tx_id }: AcceptedOperation) => ({
  tx_id,
  base_fee,
  priority_fee,
  gas_type: type,
});

const notFoundCode = '40011100';

/**
 * Finds a new transaction by the id that the app has given it. One that has failed or was cancelled is returned as
 * `CancelledSince`: if the user repeats it, it is sent again as a new operation.
 */
const findNewTransaction = (
  _choice: unknown,
  client_order_id: string,
): Observable<SearchResult<AcceptedOperation>> =>
  WalletAccountService.getAssetHistoryDetail({ client_order_id })
    .queryFn()
    .pipe(
      map(({ tx_id, status }) =>
        status === 'failed' || status === 'cancelled'
          ? new CancelledSince({ tx_id, ended: status })
          : { tx_id },
      ),
      catchError((error: unknown) => {
        if (errorCodeOf(error) === notFoundCode) return of(undefined);
        throw error;
      }),
    );

/** Chosen by the user to speed up or cancel a pending transaction. Both replace it by one with higher fees. */
type ReplacementChoice = OperationChoices['speedUp' | 'cancel'];

/** Finds the result of a replacement. It has no id of its own, so the record of the replaced transaction shows it. */
const findReplacement =
  (hasSucceeded: (record: HistoryRecord, fees: ChosenFees) => boolean) =>
  ({ record, fees }: ReplacementChoice): Observable<AcceptedOperation | undefined> =>
    WalletAccountService.getAssetHistoryDetail({ tx_id: record.tx_id })
      .queryFn()
      .pipe(
        map((latest) => (hasSucceeded(latest, fees) ? { tx_id: latest.tx_id, ...latest.gas } : undefined)),
      );

const stateOf = ({ status, gas }: HistoryRecord) => ({
  status,
  base_fee: gas?.base_fee,
  priority_fee: gas?.priority_fee,
});

/** Shared by `speedUp` and `cancel`. */
const replacement = {
  // Another device may have cancelled the transaction, or raised its fees.
  precondition: ({ record }: ReplacementChoice) =>
    expectUnchanged({
      displayed: stateOf(record),
      load: () =>
        defer(() =>
          queries.fetch({
            ...WalletAccountService.getAssetHistoryDetail({ tx_id: record.tx_id }),
            staleTime: 0,
          }),
        ).pipe(map(stateOf)),
    }),
  body: ({ record, fees }: ReplacementChoice) => ({
    tx_id: record.tx_id,
    base_fee: fees.base_fee,
    priority_fee: fees.priority_fee,
  }),
  replacedIdOf: ({ record }: ReplacementChoice) => record.tx_id,
  dedupeBy: ({ record }: ReplacementChoice) => record.tx_id,
};
/** Fees for the analytics event: those of the accepted operation if it contains them, otherwise the chosen ones. */
const reportedFeesOf = (
  { fees }: ReplacementChoice,
  { base_fee, priority_fee }: AcceptedOperation,
): GasFees => ({
  base_fee: base_fee ?? fees.base_fee,
  priority_fee: priority_fee ?? fees.priority_fee,
});
const isSameAmount = (a: string | undefined, b: string) => new SafeDecimal(a ?? 'NaN').equals(b);

// After a lost response, the user may repeat an operation that was executed. The keys below identify such a retry, so they leave
// out values that can change in between, such as fees.
type SwapIdentity = Pick<OperationChoices['swap']['quote'], 'in_token' | 'out_token' | 'in_amount'>;
/** `share`: percent of the balance, if the user chose that instead of an amount. */
export const swapDedupeKeyOf = ({ in_token, out_token, in_amount }: SwapIdentity, share?: string) => [
  in_token,
  out_token,
  amountDedupeKey(in_amount, share),
];
type SendIdentity = Pick<OperationChoices['send'], 'token'> & { to_address?: string; amount?: string };
export const sendDedupeKeyOf = ({ token, to_address, amount }: SendIdentity) => [
  token.token_address,
  to_address,
  amount,
];
export const toExchangeDedupeKeyOf = ({ token, amount }: Omit<SendIdentity, 'to_address'>) => [
  token.token_address,
  amount,
];

/** How each operation is verified, sent and found. For its confirmation, see `operationSheetContents`. */
export const operationKinds: { [Name in OperationKind]: Kind<OperationChoices[Name]> } = {
  swap: {
    path: 'swap',
    Session: TrelmSwapSession<VerifiedOperation>,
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
    check: ({ quote, tax }) => requireQuoteStillValid(quote, tax),
    find: findNewTransaction,
    precondition: () => noPrecondition('`check` compares the quote'),
    dedupeBy: ({ quote, share }) => swapDedupeKeyOf(quote, share),
    report: ({ fees, quote, is_auto }, accepted) =>
      WalletReportUtils.reportSwapSubmit(reportFieldsOf(fees, accepted), is_auto, quote.slippage),
    successText: 'onchain_done_swap',
  },
  approve: {
    path: 'approve',
    Session: TrelmApproveSession<VerifiedOperation>,
    body: ({ token, spender_address, amount, fees }, client_order_id) => ({
      client_order_id,
      token_address: token.token_address,
      spender_address,
      amount,
      ...gasOf(fees),
    }),
    find: findNewTransaction,
    precondition: () => noPrecondition('replaces the last allowance'),
    dedupeBy: ({ token, spender_address, amount }) => [token.token_address, spender_address, amount],
    // Analytics have no event for approvals.
    report: () => {},
    successText: 'onchain_done_approve',
  },
  send: {
    path: 'transfer',
    Session: TrelmTransferSession<VerifiedOperation>,
    body: ({ token, to_address, amount, fees }, client_order_id) => ({
      client_order_id,
      token_address: token.token_address,
      to_address,
      amount,
      ...gasOf(fees),
    }),
    find: findNewTransaction,
    precondition: () => noPrecondition('sends the typed amount to the typed address'),
    dedupeBy: sendDedupeKeyOf,
    report: ({ fees, token }, accepted) =>
      WalletReportUtils.reportClickWithdrawAction(reportFieldsOf(fees, accepted), token.symbol),
    successText: 'word_on_its_way',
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
    find: findNewTransaction,
    precondition: () => noPrecondition('moves the typed amount'),
    dedupeBy: toExchangeDedupeKeyOf,
    report: ({ fees, token }, accepted) =>
      WalletReportUtils.reportClickWithdrawAction(reportFieldsOf(fees, accepted), token.symbol, {
        isToExchange: true,
      }),
    successText: 'word_on_its_way',
  },
  speedUp: {
    ...replacement,
    path: 'accelerate_tx',
    find: findReplacement(
      ({ gas }, fees) =>
        isSameAmount(gas?.base_fee, fees.base_fee) && isSameAmount(gas?.priority_fee, fees.priority_fee),
    ),
    report: (choice, accepted) =>
      WalletReportUtils.reportTxAcc(accepted.tx_id, reportedFeesOf(choice, accepted)),
    successText: 'onchain_done_speed_up',
  },
  cancel: {
    ...replacement,
    path: 'cancel_tx',
    find: findReplacement(({ status }) => status === 'cancelling' || status === 'cancelled'),
    report: (choice, accepted) =>
      WalletReportUtils.reportTxCancel(accepted.tx_id, reportedFeesOf(choice, accepted)),
    successText: 'onchain_cancelling',
  },
};
