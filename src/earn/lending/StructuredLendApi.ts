import { map } from 'rxjs';
import { earnService, pageSize } from '@/earn/requests/olderService';
import {
  bound,
  cursorOf,
  dataOf,
  definePartialRecord,
  defineRecord,
  figure,
  figureText,
  flag,
  id,
  idOf,
  list,
  optional,
  requireList,
  text,
  textList,
  time,
  word,
} from '@/network/answer/fields';
import { inFractions } from '@/network/answer/inFractions';
import { named } from '@/network/named';
import type { Fields } from '@/network/request/ask';
import { malformedReplyError } from '@/network/request/reply';
import { isRecord } from '@/network/values';

export const SLendPermissionStatus = named('ACCEPTED', 'REJECTED');

/** What has become of a request for a loan. */
export const SLendInvestStatus = named('SUBMITTED', 'CONFIRMED', 'FILLED', 'CANCELLED', 'REJECTED');
export type SLendInvestStatus = keyof typeof SLendInvestStatus;

/** How a loan that was paid out comes to its end. */
export const SLendSettleStatus = named(
  'UNSETTLED',
  'SETTLING',
  'PAID',
  'DEFAULT',
  'CLOSEOUT_SETTLING',
  'CLOSEOUT_PAID',
);
export type SLendSettleStatus = keyof typeof SLendSettleStatus;

const readTransaction = definePartialRecord({
  type: text(),
  time: time(),
  coin: text(),
  amount: figureText(),
  price: optional(figureText()),
});
export type SLendTransaction = ReturnType<typeof readTransaction>;

const readOrder = defineRecord({
  order_id: id(),
  investment_state: word(SLendInvestStatus),
  settle_state: word(SLendSettleStatus),
  /** The coin that stands for the loan. */
  coin: text(),
  amount: figureText(),
  loan_coin: text(),
  loan_amount: figureText(),
  apr: figureText(),
  interest: figureText(),
  /** Only of what was overdue. */
  penalty: optional(figureText()),
  /** What ends the loan now, and what its user gets for that. */
  repay_amount: figureText(),
  return_coin: text(),
  return_amount: figureText(),
  /** Where the coin is sold. */
  closeout_price: figureText(),
  /** At its end the loan is paid back from the user's balance. */
  auto_repay: flag(),
  create_time: time(),
  end_time: time(),
  repay_until: time(),
  /** No number until it is collected. */
  collect_time: time(),
  transactions: list(readTransaction),
});
export type SLendOrder = ReturnType<typeof readOrder>;

const readPage = (answer: unknown) => ({
  orders: requireList(answer, 'records').map(readOrder),
  next: cursorOf(dataOf(answer).next_token),
});

const readStatus = defineRecord({ status: word(SLendPermissionStatus) });
/** Who can't be told whether loans are offered is not told that they aren't. */
const readPermission = (answer: unknown) => {
  const { status } = readStatus(answer);
  if (status === 'unknown') throw malformedReplyError(answer);
  return { status };
};

const readProduct = defineRecord({
  product_id: id(),
  base: id(),
  quote: text(),
  apr: optional(figureText()),
  min_amount: optional(figureText()),
  max_amount: bound(),
  price: optional(figureText()),
  term_days: figure(),
});
export type SLendProduct = ReturnType<typeof readProduct>;

const readToldOffers = defineRecord({
  products: list(readProduct),
  /** How much of a coin's value is lent, and may be owed. */
  modeRules: list(
    defineRecord({
      mode: text(),
      loan_ratio: optional(figureText()),
      closeout_ratio: optional(figureText()),
    }),
    'mode_rules',
  ),
});
export type SLendOffers = ReturnType<typeof readToldOffers>;
const readOffers = (answer: unknown): SLendOffers => {
  const told = readToldOffers(answer);
  return { ...told, modeRules: inFractions(told.modeRules, ['loan_ratio', 'closeout_ratio']) };
};

const { ask, send } = earnService('structured_lend');
const pageOf = (path: string, limit: number, page_token?: string) =>
  ask(path, { limit, page_token }).pipe(map(readPage));

/** Dollars that are lent on coins. */
export const StructuredLendApi = {
  getPermission: () => ask('application/').pipe(map(readPermission)),
  getSupportCoins: () => ask('coins/').pipe(map(defineRecord({ coins: optional(textList()) }))),
  getProducts: (base: string) => ask('products/', { base }).pipe(map(readOffers)),
  getProductById: (query: Fields & { product_id: string }) => ask('product/', query).pipe(map(readProduct)),
  /** Names a new order before it is sent. */
  getSLendSqNum: () =>
    ask('invest/seq_number/').pipe(map((answer) => idOf(isRecord(answer) ? answer.seq_number : answer))),
  createSLendOrder: (order: Fields, once?: string) => send('invest/', order, once),
  getOrderStatusById: (order_id: string) => ask('invest/', { order_id }).pipe(map(readOrder)),
  getRunningSLendOrders: (limit = pageSize, page_token?: string) =>
    pageOf('invest/records/', limit, page_token),
  getHistorySLendOrders: (limit = pageSize, page_token?: string) =>
    pageOf('invest/paids/', limit, page_token),
  // The service knows this one without a slash at its end.
  close: (order_id: string, once?: string) => send('invest/close', { order_id }, once),
  collect: (order_id: string, once?: string) => send('invest/collect/', { order_id }, once),
  repay: (order_id: string, once?: string) => send('invest/manual_repay/', { order_id }, once),
};
