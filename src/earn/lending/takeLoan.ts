import { DeviceEventEmitter } from 'react-native';
import { firstValueFrom, map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { basisNotDeclared } from '@/change/basis';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { isNearPrice } from '@/change/priceMoves';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { requireLivePrice } from '@/change/requireLivePrice';
import { findMade } from '@/earn/money/findMade';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { STRUCTURED_LEND_CREATE_EMITTER_KEY } from './loanOrders';
import {
  SLendInvestStatus,
  type SLendOffers,
  type SLendOrder,
  type SLendProduct,
  StructuredLendApi,
} from './StructuredLendApi';

export const newLoan = 'structuredLoan/new';

type ModeRule = SLendOffers['modeRules'][number];
interface Loan {
  /** Both as their user has read them. */
  product: SLendProduct;
  /** How much of its value is lent. */
  rule: ModeRule & { mode: string };
  /** Of the coin that stands for it. */
  amount: string;
  isPaidByItself: boolean;
}

const checkOffer = async ({ product, rule }: Pick<Loan, 'product' | 'rule'>) => {
  let latest: SLendProduct | undefined;
  let latestRule: ModeRule | undefined;
  const price$ = StructuredLendApi.getProducts(product.base).pipe(
    map(({ products, modeRules }) => {
      latest = products.find(({ product_id }) => product_id === product.product_id);
      latestRule = modeRules.find(({ mode }) => mode === rule.mode);
      // One that is gone is told below.
      return (latest ?? product).price;
    }),
  );
  const price = await firstValueFrom(requireLivePrice(price$));
  const isSame =
    // A cheaper loan is no news.
    (latest?.apr === product.apr || new SafeDecimal(orNaN(latest?.apr)).lessThan(orNaN(product.apr))) &&
    // A term that nobody tells is no number.
    Object.is(latest?.term_days, product.term_days) &&
    latestRule?.loan_ratio === rule.loan_ratio &&
    latestRule?.closeout_ratio === rule.closeout_ratio;
  // "About" so much is lent, and sold at about such a price: both hang on the coin's.
  const isPriced = Number(product.price) > 0 && isNearPrice(price, product.price);
  if (!isSame || !isPriced) throw new OutdatedError();
};

const { CANCELLED, REJECTED } = SLendInvestStatus;
const isCalledOff = (made: unknown) =>
  isRecord(made) && (made.investment_state === CANCELLED || made.investment_state === REJECTED);

const ended: ReadonlySet<string> = new Set(['SETTLING', 'PAID', 'CLOSEOUT_SETTLING', 'CLOSEOUT_PAID']);
const ordersIn = map(({ orders }: { orders: SLendOrder[] }) => orders);

const findLoan = (
  { coin, amount, auto_repay }: Pick<SLendOrder, 'coin' | 'amount' | 'auto_repay'>,
  sent: SentRequest,
) =>
  findMade({
    running: StructuredLendApi.getRunningSLendOrders().pipe(ordersIn),
    ended: StructuredLendApi.getHistorySLendOrders().pipe(ordersIn),
    pick: (orders) =>
      findCreatedRecord(
        orders,
        sent,
        // Loans don't keep the id of their request.
        { id: 'order_id', ownId: 'order_id', time: 'create_time' },
        { coin, amount, auto_repay },
      ),
    // What is paid back waits to be collected.
    hasEnded: (order) => isCalledOff(order) || ended.has(order.settle_state),
  });

/** By what the next try is known as the same. */
export const loanWishOf = ({
  product,
  rule,
  amount,
  isPaidByItself,
}: {
  product?: Pick<SLendProduct, 'product_id'>;
  rule?: Pick<ModeRule, 'mode'>;
  amount?: string;
  isPaidByItself: boolean;
}) => ({ product_id: product?.product_id, amount, mode: rule?.mode, auto_repay: isPaidByItself });

/** Puts a coin aside, for which dollars are lent. */
export const takeLoan = (chosen: Loan) => {
  const { product, rule, amount } = chosen;
  return change({
    lockKey: newLoan,
    what: 'earn.borrow',
    choice: loanWishOf(chosen),
    basis: basisNotDeclared,
    steps: async (choice, { check, send }) => {
      await check(() => checkOffer({ product, rule }));
      const seq_number = await firstValueFrom(StructuredLendApi.getSLendSqNum());
      const made = await send<unknown>(
        (once) => StructuredLendApi.createSLendOrder({ ...choice, seq_number }, once),
        (sent) => findLoan({ coin: product.base, amount, auto_repay: choice.auto_repay }, sent),
        { createsRecord: true },
      );
      if (isCalledOff(made)) throw { message: $st('structured_lend_tip_cancelled') };
    },
    tell: (end) => {
      RefreshBalancesFull();
      if (mayHaveSucceeded(end)) DeviceEventEmitter.emit(STRUCTURED_LEND_CREATE_EMITTER_KEY);
      reportOutcome($st('structured_lend_requested'))(end);
    },
  });
};
