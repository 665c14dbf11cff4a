import { DeviceEventEmitter } from 'react-native';
import { defer, firstValueFrom, map, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { isNearPrice } from '@/change/priceMoves';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { readRequestValue, saveRequestValue } from '@/change/recovery/requestValues';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { refetchLoanOffers } from './loanOffers';
import { STRUCTURED_LEND_CREATE_EMITTER_KEY } from './loanOrders';
import { isRefused } from './loanState';
import { type SLendOffers, type SLendOrder, type SLendProduct, StructuredLendApi } from './StructuredLendApi';

export const newLoanLockKey = 'structuredLoan/new';

type ModeRule = SLendOffers['modeRules'][number];
interface Loan {
  /** As read by the user. */
  product: SLendProduct;
  /** The selected loan-to-value ratio. */
  rule: ModeRule & { mode: string };
  /** Amount of the collateral. */
  amount: string;
  isAutoRepaid: boolean;
}

/** Throws if the loan's terms have become worse than displayed, or if the price of the collateral has moved. */
const checkOffer = async ({ product, rule }: Pick<Loan, 'product' | 'rule'>) => {
  // `requireLivePrice` only returns the price. The other terms of the same response are stored here.
  let latest: SLendProduct | undefined;
  let latestRule: ModeRule | undefined;
  const price$ = StructuredLendApi.getProducts(product.base).pipe(
    map(({ products, modeRules }) => {
      latest = products.find(({ product_id }) => product_id === product.product_id);
      latestRule = modeRules.find(({ mode }) => mode === rule.mode);
      // If the product no longer exists, the check below fails.
      return (latest ?? product).price;
    }),
  );
  const price = await firstValueFrom(requireLivePrice(price$));
  // A lower rate needs no new confirmation.
  const isRateAcceptable =
    latest?.apr === product.apr || new SafeDecimal(orNaN(latest?.apr)).lessThan(orNaN(product.apr));
  // `Object.is`, as the term is `NaN` if the server omits it.
  const isTermUnchanged = Object.is(latest?.term_days, product.term_days);
  const areRatiosUnchanged =
    latestRule?.loan_ratio === rule.loan_ratio && latestRule?.closeout_ratio === rule.closeout_ratio;
  // The page shows approximate amounts, as they depend on the price of the collateral. So a small change of it is acceptable.
  const isPriceClose = Number(product.price) > 0 && isNearPrice(price, product.price);
  if (!isRateAcceptable || !isTermUnchanged || !areRatiosUnchanged || !isPriceClose)
    throw new OutdatedError();
};

const ordersIn = map(({ orders }: { orders: SLendOrder[] }) => orders);

/** Finds a loan like the requested one. It can be from another device, as the records of loans contain no request id. */
const findLoan = (
  { coin, amount, auto_repay }: Pick<SLendOrder, 'coin' | 'amount' | 'auto_repay'>,
  sentRequest: SentRequest,
) =>
  // Loaded one after the other: a loan that is collected meanwhile is then in both lists, instead of neither.
  StructuredLendApi.getRunningSLendOrders().pipe(
    ordersIn,
    switchMap((runningOrders) =>
      StructuredLendApi.getHistorySLendOrders().pipe(
        ordersIn,
        map((pastOrders) =>
          findCreatedRecord(
            [...runningOrders, ...pastOrders],
            sentRequest,
            { id: 'order_id', time: 'create_time' },
            { coin, amount, auto_repay },
          ),
        ),
      ),
    ),
  );

/** Key that identifies a repeated request. */
export const loanDedupeKeyOf = ({
  product,
  rule,
  amount,
  isAutoRepaid,
}: {
  product?: Pick<SLendProduct, 'product_id'>;
  rule?: Pick<ModeRule, 'mode'>;
  amount?: string;
  isAutoRepaid: boolean;
}) => ({ product_id: product?.product_id, amount, mode: rule?.mode, auto_repay: isAutoRepaid });

/**
 * The server identifies a new loan by a sequence number. A retry has to send that of the first attempt, as it would otherwise take
 * out a second loan. So the number is stored on the device with the request id, which is the same for retries.
 */
const sequenceNumberOf = async (requestId: string, latestNumber: string | undefined) => {
  const numberOfFirstAttempt = readRequestValue(newLoanLockKey, requestId);
  const sequenceNumber = numberOfFirstAttempt ?? latestNumber;
  if (sequenceNumber) await saveRequestValue(newLoanLockKey, requestId, sequenceNumber);
  return sequenceNumber;
};

/** Takes out a USD loan with a coin as collateral. */
export const takeLoan = (loan: Loan) => {
  const { product, rule, amount } = loan;
  return change({
    lockKey: newLoanLockKey,
    kind: 'earn.borrow',
    // Also sent as the fields of the request.
    choice: loanDedupeKeyOf(loan),
    precondition: noPrecondition('`checkOffer` compares the terms and the price in one request'),
    steps: async (choice, { check, send }) => {
      await check(() => checkOffer({ product, rule }));
      const latestNumber = await firstValueFrom(StructuredLendApi.getSLendSqNum());
      const created = await send<unknown>(
        (requestId) =>
          defer(() => sequenceNumberOf(requestId, latestNumber)).pipe(
            switchMap((seq_number) =>
              StructuredLendApi.createSLendOrder({ ...choice, seq_number }, requestId),
            ),
          ),
        (sentRequest) => findLoan({ coin: product.base, amount, auto_repay: choice.auto_repay }, sentRequest),
        { createsRecord: true },
      );
      if (isRecord(created) && isRefused(created)) throw { message: $st('structured_lend_tip_cancelled') };
    },
    onOutcome: (outcome) => {
      RefreshBalancesFull();
      // After a rejection, the form shows what has changed.
      void refetchLoanOffers();
      if (mayHaveSucceeded(outcome)) DeviceEventEmitter.emit(STRUCTURED_LEND_CREATE_EMITTER_KEY);
      reportOutcome($st('structured_lend_requested'))(outcome);
    },
  });
};
