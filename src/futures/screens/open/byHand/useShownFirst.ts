import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { type FutureUIOrderParams, ratePaidBy } from '@/futures/open/byHand/futuresOrder';
import type { OrderFigures } from '@/futures/open/byHand/orderFigures';
import type { FutureOrderRequest } from '@/futures/open/byHand/verifyFuturesOrder';
import type { TriggerRequest } from '@/futures/orders/triggerChanges';
import type { PaidRate } from '@/futures/pair/feeRates';
import { useLevelRows } from '@/futures/screens/bestPrice/useLevelRows';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import type { BookLevel } from '@/futures/terms/bookLevel';
import { localNumber } from '@/network/number/localNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import { confirmOrder } from '@/order/views/confirmOrder';
import { confirmTexts } from '@/order/views/confirmTexts';
import { type OrderEntry, orderKinds, stepNames, watchedNames } from './orderEntry';
import type { useExits } from './useExits';
import { useFigureTexts } from './useFigureTexts';

type Rows = readonly [name: string, value: string | false | undefined][];

/** What is traded: so many coins, or coins of so much worth. */
type Size = Pick<FutureOrderRequest, 'amount' | 'spending'>;

/** In coins, all parts of an order together; nothing where one of them doesn't say. */
const sumOf = (requests: readonly FutureOrderRequest[]) => {
  const sum = requests.reduce((all, { amount }) => all.plus(amount ?? Number.NaN), new SafeDecimal(0));
  return sum.isNaN() ? undefined : sum.toFixed();
};

interface Props {
  entry: OrderEntry;
  /** What the button says. */
  title: string;
  form: FutureUIOrderParams;
  /** Of a split order, what all its parts come to. */
  figures?: OrderFigures;
  exits: ReturnType<typeof useExits>;
  /** The place in the book from which the entry has its price. */
  level?: BookLevel;
  /** By all parts of a split order. */
  splitPays: PaidRate;
}

/** Confirm sheets, which show the request before it is sent. None if the user has turned them off. */
export const useShownFirst = ({ entry, title, form, figures, exits, level, splitPays }: Props) => {
  const st = useStr();
  const num = useNum();
  const locale = useLocale();
  const levelRows = useLevelRows();
  const { symbol } = form;
  const feeText = useFeeText(symbol);
  const { costOf, liquidationOf } = useFigureTexts(symbol);
  // Orders that only close need no margin, and leave no position to liquidate.
  const isOpening = figures?.margin.greaterThan(0);
  const shown = (figure?: string) => figure && localNumber(figure, locale);
  const coins = (amount?: string) => amount && `${shown(amount)} ${symbol.baseDisplay}`;
  const money = (value?: string) => value && num(value, { coin: symbol.quoteDisplay });
  /** Orders of equal value have different quantities. */
  const range = (amounts: readonly (string | undefined)[]) => {
    const [least, most] = [amounts[0], amounts.at(-1)].toSorted((a, b) => Number(a) - Number(b));
    return least === most ? coins(least) : `${shown(least)} – ${coins(most)}`;
  };
  /** Market orders are valued at the latest price. */
  const worth = (price: Numeric | undefined, amount: Numeric | undefined) =>
    new SafeDecimal(price ?? form.curPrice ?? Number.NaN).times(amount ?? Number.NaN);
  const fee = (value: Numeric, pays: PaidRate): Rows[number] => [
    st('futures_fee_estimate'),
    feeText(value, pays),
  ];
  const closing: Rows[number] = [st('trade_reduce_only'), entry.isClosing && '✓'];

  const preference = level?.isChasing ? 'showChaseOrderConfirm' : 'tradeOrder';
  const ifAsked = <Confirm>(confirm: Confirm) => (GetAppPreferences(preference) ? confirm : undefined);
  const confirm = ({ amount, spending }: Size, rows: Rows) => {
    const margin = form.marginType === 'CROSS' ? 'future_trade_cross_short' : 'future_trade_isolated_short';
    const all: Rows = [
      [st('word_pair'), `${symbol.baseDisplay}/${symbol.quoteDisplay}`],
      [st('futures_form_type'), st(orderKinds[entry.kind].title)],
      ...rows,
      [st('futures_leverage'), `${st(margin)} ${form.leverage ?? '--'}x`],
      ...exits.shown.map(({ exit, price }): Rows[number] => [
        st(exit.mode === 'tp' ? 'word_take_profit' : 'futures_stop_loss'),
        price && `${shown(price)} (${exits.howOf(exit)})`,
      ]),
    ];
    const size = coins(amount) ?? money(spending);
    // In hedge mode, the title names the position that the order changes.
    const yes =
      form.positionMode === 'BUYSELL'
        ? size && st(confirmTexts[entry.side][amount ? 'coins' : 'worth'], { amount: size })
        : size && `${title} · ${size}`;
    return confirmOrder({
      title,
      side: entry.side,
      rows: all.flatMap(([name, value]) => (value ? { title: name, value } : [])),
      yes: yes ?? title,
      preference,
    });
  };

  return {
    order: () =>
      ifAsked(({ price, amount, qty, spending }: FutureOrderRequest, chosen: FutureUIOrderParams) =>
        confirm({ amount: amount ?? qty, spending }, [
          // Market orders have none: the order type says so.
          [st('word_price'), shown(price)],
          ...levelRows(chosen.level),
          [st('futures_amount'), coins(amount ?? qty)],
          [st('futures_amount_value'), money(spending)],
          [st('trade_wallet_total_cost'), isOpening && costOf(figures)],
          fee(spending ?? worth(price, amount ?? qty), ratePaidBy(chosen)),
          [st('est_liq_price'), isOpening && liquidationOf(entry.side, figures)],
          [st('trade_post_only'), entry.isPostOnly && entry.kind === 'limit' && '✓'],
          closing,
        ]),
      ),
    trigger: () =>
      ifAsked((sent: TriggerRequest) =>
        confirm(sent, [
          [
            st('word_trigger_price'),
            `${st(watchedNames[sent.trigger_price_type])} ${sent.trigger_type === 'GREATER_EQUAL' ? '≥' : '≤'} ${shown(sent.trigger_price) ?? '--'}`,
          ],
          [st('word_price'), shown(sent.price) ?? st('futures_market_price')],
          [st('futures_amount'), coins(sent.amount)],
          // The market price at the time of the trigger is unknown.
          fee(worth(sent.price ?? sent.trigger_price, sent.amount), 'taker'),
          closing,
        ]),
      ),
    grid: () =>
      ifAsked((requests: readonly FutureOrderRequest[]) =>
        confirm({ amount: sumOf(requests) }, [
          [st('word_price'), `${shown(requests[0]?.price)} – ${shown(requests.at(-1)?.price)}`],
          [st('close_split_steps'), st(stepNames[entry.steps])],
          [st('gird_row_count'), String(requests.length)],
          [st('futures_grid_each'), range(requests.map(({ amount }) => amount))],
          [st('trade_wallet_total_cost'), isOpening && costOf(figures)],
          fee(
            requests.reduce((sum, { price, amount }) => sum.plus(worth(price, amount)), new SafeDecimal(0)),
            splitPays,
          ),
          [st('est_liq_price'), isOpening && liquidationOf(entry.side, figures)],
          closing,
        ]),
      ),
  };
};
