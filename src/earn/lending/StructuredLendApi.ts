import { map } from 'rxjs';
import { earnService, pageSize } from '@/earn/requests/olderService';
import {
  decimalTextField,
  definePartialRecord,
  defineRecord,
  enumValue,
  flag,
  id,
  list,
  numberOrNaN,
  optional,
  optionalLimit,
  requireList,
  text,
  textList,
  time,
  toOptionalId,
  toPageCursor,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { toFractions } from '@/network/answer/toFractions';
import { malformedReplyError } from '@/network/request/reply';
import type { Fields } from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';
import { isRecord } from '@/network/values';

// `SLend` in names stands for structured lending: USD loans with coins as collateral.

/** Whether the user may take out loans. */
export const SLendPermissionStatus = stringEnum('ACCEPTED', 'REJECTED');

/** State of a loan request. `FILLED`: the loan was paid out to the user. */
export const SLendInvestStatus = stringEnum('SUBMITTED', 'CONFIRMED', 'FILLED', 'CANCELLED', 'REJECTED');
export type SLendInvestStatus = keyof typeof SLendInvestStatus;

/**
 * State of a loan after it was paid out. `PAID`: the user has repaid it. `DEFAULT`: overdue. `CLOSEOUT_…`: the collateral was
 * liquidated.
 */
export const SLendSettleStatus = stringEnum(
  'UNSETTLED',
  'SETTLING',
  'PAID',
  'DEFAULT',
  'CLOSEOUT_SETTLING',
  'CLOSEOUT_PAID',
);
export type SLendSettleStatus = keyof typeof SLendSettleStatus;

const readTransaction = definePartialRecord({
  /** "invest" (the collateral is deposited), "lend" (the loan is paid out), "repay", "closeout" or "collect". */
  type: text(),
  time: time(),
  coin: text(),
  amount: decimalTextField(),
  price: optional(decimalTextField()),
});
export type SLendTransaction = ReturnType<typeof readTransaction>;

export const readLoan = defineRecord({
  order_id: id(),
  investment_state: enumValue(SLendInvestStatus),
  settle_state: enumValue(SLendSettleStatus),
  /** Coin used as collateral. */
  coin: text(),
  amount: decimalTextField(),
  loan_coin: text(),
  loan_amount: decimalTextField(),
  /** Yearly rate as a fraction, as for products. */
  apr: decimalTextField(),
  /** In `loan_coin`, as are the penalty and the repayment. */
  interest: decimalTextField(),
  /** For overdue loans only. */
  penalty: optional(decimalTextField()),
  /** Amount that repays the loan now. */
  repay_amount: decimalTextField(),
  /** Amount of the collateral that is returned for it, in `return_coin`. */
  return_amount: decimalTextField(),
  /** Price at which the collateral is liquidated. Rises with the interest. */
  closeout_price: decimalTextField(),
  return_coin: text(),
  /** Whether the loan is repaid from the user's balance at its end. */
  auto_repay: flag(),
  create_time: time(),
  end_time: time(),
  /** Deadline for repaying an overdue loan. After it, the collateral is liquidated. */
  repay_until: time(),
  /** `NaN` until it is collected. */
  collect_time: time(),
  transactions: list(readTransaction),
});
export type SLendOrder = ReturnType<typeof readLoan>;

const readPage = (response: unknown) => ({
  orders: requireList(response, 'records').map(readLoan),
  next: toPageCursor(toRecordOrEmpty(response).next_token),
});

const readStatus = defineRecord({ status: enumValue(SLendPermissionStatus) });
/** Throws if the status is unknown, as that doesn't mean that the user is rejected. */
const readPermission = (response: unknown) => {
  const { status } = readStatus(response);
  if (status === 'unknown') throw malformedReplyError(response);
  return { status };
};

/** Terms of a loan for one collateral coin, `base`. The limits are amounts of that coin. */
const readProduct = defineRecord({
  product_id: id(),
  base: id(),
  quote: text(),
  apr: optional(decimalTextField()),
  min_amount: optional(decimalTextField()),
  max_amount: optionalLimit(),
  /** Price of `base` in `quote`. */
  price: optional(decimalTextField()),
  term_days: numberOrNaN(),
});
export type SLendProduct = ReturnType<typeof readProduct>;

const parseOffers = defineRecord({
  products: list(readProduct),
  /** Modes that the user can choose from. Each has two loan-to-value ratios: for the initial loan, and for liquidation. */
  modeRules: list(
    defineRecord({
      mode: text(),
      loan_ratio: optional(decimalTextField()),
      closeout_ratio: optional(decimalTextField()),
    }),
    'mode_rules',
  ),
});
export type SLendOffers = ReturnType<typeof parseOffers>;
const readOffers = (response: unknown): SLendOffers => {
  const offers = parseOffers(response);
  // The server may send the ratios as percentages.
  return { ...offers, modeRules: toFractions(offers.modeRules, ['loan_ratio', 'closeout_ratio']) };
};

const { ask: queryLoans, send: sendLoanChange } = earnService('structured_lend');
const queryPage = (path: string, limit: number, page_token?: string) =>
  queryLoans(path, { limit, page_token }).pipe(map(readPage));

/** Service for USD loans with coins as collateral. */
export const StructuredLendApi = {
  getPermission: () => queryLoans('application/').pipe(map(readPermission)),
  getSupportCoins: () => queryLoans('coins/').pipe(map(defineRecord({ coins: optional(textList()) }))),
  getProducts: (base: string) => queryLoans('products/', { base }).pipe(map(readOffers)),
  getProductById: (query: Fields & { product_id: string }) =>
    queryLoans('product/', query).pipe(map(readProduct)),
  /** Returns the sequence number that a new order must contain. */
  getSLendSqNum: () =>
    queryLoans('invest/seq_number/').pipe(
      map((response) => toOptionalId(isRecord(response) ? response.seq_number : response)),
    ),
  /** For the fields of an order, see `takeLoan`. */
  createSLendOrder: (order: Fields, requestId?: string) => sendLoanChange('invest/', order, requestId),
  getOrderStatusById: (order_id: string) => queryLoans('invest/', { order_id }).pipe(map(readLoan)),
  getRunningSLendOrders: (limit = pageSize, page_token?: string) =>
    queryPage('invest/records/', limit, page_token),
  getHistorySLendOrders: (limit = pageSize, page_token?: string) =>
    queryPage('invest/paids/', limit, page_token),
  /** Repays a running loan early. */
  // Unlike the others, this path has no trailing slash.
  close: (order_id: string, requestId?: string) => sendLoanChange('invest/close', { order_id }, requestId),
  /** Collects what is left after a repayment or liquidation. */
  collect: (order_id: string, requestId?: string) =>
    sendLoanChange('invest/collect/', { order_id }, requestId),
  /** Repays an overdue loan. */
  repay: (order_id: string, requestId?: string) =>
    sendLoanChange('invest/manual_repay/', { order_id }, requestId),
};
