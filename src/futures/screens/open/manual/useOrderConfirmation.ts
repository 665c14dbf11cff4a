import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { exitModes } from '@/futures/exits/exitModes';
import { type FutureUIOrderParams, orderFeeTypeOf } from '@/futures/open/manual/futuresOrder';
import type { OrderFigures } from '@/futures/open/manual/orderFigures';
import type { FutureOrderRequest } from '@/futures/open/manual/verifyFuturesOrder';
import type { TriggerRequest } from '@/futures/orders/triggerChanges';
import type { FeeType } from '@/futures/pair/feeRates';
import { useLevelRows } from '@/futures/screens/bestPrice/useLevelRows';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import type { BookLevel } from '@/futures/terms/bookLevel';
import { localNumber } from '@/network/number/localNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import { confirmOrder } from '@/order/views/confirmOrder';
import { confirmTexts } from '@/order/views/confirmTexts';
import { type OrderEntry, orderKinds } from './orderEntry';
import { stepNames, watchedNames } from './orderTexts';
import type { useExits } from './useExits';
import { useFigureTexts } from './useFigureTexts';

/** Rows without a value are omitted. */
type Rows = readonly [name: string, value: string | false | undefined][];

/** The quantity of an order: a number of coins, or their value. */
type Size = Pick<FutureOrderRequest, 'amount' | 'spending'>;

/** Total of all parts of an order in coins; undefined if one part has no amount. */
const sumOf = (requests: readonly FutureOrderRequest[]) => {
  const sum = requests.reduce((all, { amount }) => all.plus(amount ?? Number.NaN), new SafeDecimal(0));
  return sum.isNaN() ? undefined : sum.toFixed();
};

interface Props {
  /** State of the form's fields. */
  entry: OrderEntry;
  /** Text of the submit button. */
  title: string;
  /** The order that results from `entry`, with data of the account and the pair. */
  form: FutureUIOrderParams;
  /** For a split order, the totals of all parts. */
  figures?: OrderFigures;
  exits: ReturnType<typeof useExits>;
  /** The order book level that sets the price. */
  level?: BookLevel;
  /** Fee rate of the parts of a split order. */
  splitFeeType: FeeType;
}

/**
 * Returns functions that open a sheet in which the user confirms an order, a trigger order or a split order before it is sent. The
 * caller skips the sheet unless `isEnabled` returns true.
 */
export const useOrderConfirmation = ({ entry, title, form, figures, exits, level, splitFeeType }: Props) => {
  const st = useStr();
  const num = useNum();
  const locale = useLocale();
  const levelRows = useLevelRows();
  const { symbol } = form;
  const feeText = useFeeText(symbol);
  const { costOf, liquidationOf } = useFigureTexts(symbol);
  // Orders that only close need no margin, and leave no position to liquidate.
  const isOpening = figures?.margin.greaterThan(0);
  const formatNumber = (figure?: string) => figure && localNumber(figure, locale);
  const formatQuantity = (amount?: string) => amount && `${formatNumber(amount)} ${symbol.baseDisplay}`;
  const formatValue = (value?: string) => value && num(value, { coin: symbol.quoteDisplay });
  /** Parts of equal value have different quantities, so the lowest and highest are shown. */
  const range = (amounts: readonly (string | undefined)[]) => {
    const [lowest, highest] = [amounts[0], amounts.at(-1)].toSorted((a, b) => Number(a) - Number(b));
    return lowest === highest
      ? formatQuantity(lowest)
      : `${formatNumber(lowest)} – ${formatQuantity(highest)}`;
  };
  /** Market orders are valued at the latest price. */
  const valueAt = (price: Numeric | undefined, amount: Numeric | undefined) =>
    new SafeDecimal(price ?? form.curPrice ?? Number.NaN).times(amount ?? Number.NaN);
  const feeRow = (value: Numeric, pays: FeeType): Rows[number] => [
    st('futures_fee_estimate'),
    feeText(value, pays),
  ];
  const reduceOnlyRow: Rows[number] = [st('trade_reduce_only'), entry.isClosing && '✓'];

  const preference = level?.isChasing ? 'showChaseOrderConfirm' : 'tradeOrder';
  const openSheet = ({ amount, spending }: Size, rows: Rows) => {
    // "short" means abbreviated: the texts are for positions in both directions.
    const margin = form.marginType === 'CROSS' ? 'future_trade_cross_short' : 'future_trade_isolated_short';
    const all: Rows = [
      [st('word_pair'), `${symbol.baseDisplay}/${symbol.quoteDisplay}`],
      [st('futures_form_type'), st(orderKinds[entry.kind].title)],
      ...rows,
      [st('futures_leverage'), `${st(margin)} ${form.leverage ?? '--'}x`],
      ...exits.shown.map(({ exit, price }): Rows[number] => [
        st(exitModes[exit.mode].title),
        price && `${formatNumber(price)} (${exits.summaryOf(exit)})`,
      ]),
    ];
    const size = formatQuantity(amount) ?? formatValue(spending);
    const getConfirmLabel = () => {
      if (!size) return title;
      // In hedge mode, the title names the position that the order changes.
      if (form.positionMode !== 'BUYSELL') return `${title} · ${size}`;
      return st(confirmTexts[entry.side][amount ? 'coins' : 'worth'], { amount: size });
    };
    return confirmOrder({
      title,
      side: entry.side,
      rows: all.flatMap(([name, value]) => (value ? { title: name, value } : [])),
      yes: getConfirmLabel(),
      preference,
    });
  };

  const triggerConditionOf = ({ trigger_price_type, trigger_type, trigger_price }: TriggerRequest) => {
    const sign = trigger_type === 'GREATER_EQUAL' ? '≥' : '≤';
    return `${st(watchedNames[trigger_price_type])} ${sign} ${formatNumber(trigger_price) ?? '--'}`;
  };

  return {
    /** Users can turn off confirmations. */
    isEnabled: () => GetAppPreferences(preference),
    /** `sentForm`: `form` as frozen for the request, with the best prices that the user saw. */
    order: ({ price, amount, qty, spending }: FutureOrderRequest, sentForm: FutureUIOrderParams) => {
      // TWAP orders have `qty` instead of `amount`.
      const quantity = amount ?? qty;
      return openSheet({ amount: quantity, spending }, [
        // Empty for market orders, whose type is shown above.
        [st('word_price'), formatNumber(price)],
        ...levelRows(sentForm.level),
        [st('futures_amount'), formatQuantity(quantity)],
        [st('futures_amount_value'), formatValue(spending)],
        [st('trade_wallet_total_cost'), isOpening && costOf(figures)],
        feeRow(spending ?? valueAt(price, quantity), orderFeeTypeOf(sentForm)),
        [st('est_liq_price'), isOpening && liquidationOf(entry.side, figures)],
        [st('trade_post_only'), entry.isPostOnly && entry.kind === 'limit' && '✓'],
        reduceOnlyRow,
      ]);
    },
    trigger: (request: TriggerRequest) =>
      openSheet(request, [
        [st('word_trigger_price'), triggerConditionOf(request)],
        [st('word_price'), formatNumber(request.price) ?? st('futures_market_price')],
        [st('futures_amount'), formatQuantity(request.amount)],
        // The market price at the time of the trigger is unknown.
        feeRow(valueAt(request.price ?? request.trigger_price, request.amount), 'taker'),
        reduceOnlyRow,
      ]),
    splitOrder: (requests: readonly FutureOrderRequest[]) =>
      openSheet({ amount: sumOf(requests) }, [
        [st('word_price'), `${formatNumber(requests[0]?.price)} – ${formatNumber(requests.at(-1)?.price)}`],
        [st('close_split_steps'), st(stepNames[entry.steps])],
        [st('gird_row_count'), String(requests.length)],
        [st('futures_grid_each'), range(requests.map(({ amount }) => amount))],
        [st('trade_wallet_total_cost'), isOpening && costOf(figures)],
        feeRow(
          requests.reduce((sum, { price, amount }) => sum.plus(valueAt(price, amount)), new SafeDecimal(0)),
          splitFeeType,
        ),
        [st('est_liq_price'), isOpening && liquidationOf(entry.side, figures)],
        reduceOnlyRow,
      ]),
  };
};
