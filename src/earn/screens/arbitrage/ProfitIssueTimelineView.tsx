/*
 * Draws the payments of a product as a vertical timeline. `profitPoints` turns the records into
 * points, and each point becomes a row with a dot, the time, the amount, the rates of its records
 * and a share button. Whether a point is still to come decides its titles, its colors and whether
 * its rates can be tapped. Sharing builds a poster from the same records, so rows and poster show
 * the same rates.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ShareButton } from '@/component/button/ShareButton';
import type { EarnRecord } from '@/earn/records/earnRecord';
import { type ProfitPoint, profitPoints } from '@/earn/records/profitPoints';
import { arbitragePoster } from '@/earn/share/arbitragePoster';
import type { EarnProduct } from '@/earn/terms';
import { percentText } from '@/earn/views/percentText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { balanceFormat } from '@/network/number/moneyFormat';
import { openPoster } from '@/share/openPoster';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { NextProfitNote, NextRates } from './NextProfit';
import { RebalancingLink } from './RebalancingLink';

interface PaymentProps {
  product: EarnProduct;
  point: ProfitPoint;
  /**
   * Ends the rail: the last point draws no line below its dot.
   */
  isLast: boolean;
}

const Payment = ({ product, point, isLast }: PaymentProps) => {
  const st = useStr();
  const num = useNum();
  // Applied to the amount only. Rates and times are displayed without it.
  const { hide } = useAmountFormatters();
  const style = useStyle(styles);
  const { hour_minute, year_minute } = useDateFormatter();
  // `records`: one, or one for each part of a portfolio.
  const { time, isNext, amount, records } = point;
  // The server can omit the amount of the next profit.
  const isAmountUnknown = isNext && amount.isNaN();
  // The display name is for the text only. `balanceFormat` below gets the coin as the product
  // states it.
  const coin = SymbolDataProvider.getCoinDisplay(product.coin);
  // Without parts, `nameOf` finds nothing, and rates are shown without a name in front.
  const { composite_products: parts = [] } = product;
  // Undefined if the record belongs to none of the parts, such as a record of the product itself.
  const nameOf = ({ product_id }: EarnRecord) =>
    parts.find((part) => part.product_id === product_id)?.product_name;
  const rateTitle = st(isNext ? 'fsa_order_next_apr' : 'fs_arbitrage_list_th_arp');
  // Each record gives two rows: its yearly rate and its funding rate. For a point with records of
  // two parts, that makes four rows plus the date: the yearly rate of the first part becomes the
  // main figure, and the other three rates and the date follow below it.
  const sharePoster = () => {
    const rates = records.flatMap((record) => {
      const partName = nameOf(record);
      const titleOfPart = (text: string) => (partName ? `${partName}, ${text}` : text);
      return [
        { title: titleOfPart(rateTitle), value: percentText(record.apr, num) },
        {
          title: titleOfPart(st('current_funding_fee_rate')),
          value: percentText(record.funding_rate, num, 4),
        },
      ];
    });
    // Kept apart from the rates because it has two roles: the last row normally, and the main
    // figure if there are no records.
    const date = {
      title: st(isNext ? 'fsa_order_next_claim_date' : 'fsa_order_claim_date'),
      value: year_minute(time),
    };
    // The first rate is the main figure of the poster. Without rates, it is the date.
    const [main = date, ...rows] = [...rates, date];
    // Not shown: its sign determines the color of the main figure. The next payment uses its rate, as its amount can be unknown.
    const profitOrRate = isNext ? records[0]?.apr : amount;
    // The last argument marks the poster's figures as expected rather than paid.
    openPoster(
      arbitragePoster(product, profitOrRate, { label: main.title, value: main.value }, rows, isNext),
    );
  };
  // The row stretches the rail to the height of the words, so the line, which takes the rest of
  // the rail, reaches the next dot however many rates are listed.
  return (
    <View style={style.point}>
      <View style={style.rail}>
        <View style={[style.dot, isNext && style.ring]} />
        {!isLast && <View style={style.line} />}
      </View>
      <View style={style.words}>
        <Text style={style.quiet}>
          {isAmountUnknown
            ? st('fsa_next_profit_history_title_no_amount', { time: hour_minute(time) })
            : `${hour_minute(time)} · ${st(isNext ? 'fsa_order_next_income' : 'fsa_order_income')}`}
        </Text>
        {!isAmountUnknown && (
          <Text style={[style.amount, isNext ? style.pending : amount.isNegative() && style.loss]}>
            {isNext && '≈ '}
            {hide(num(amount, { ...balanceFormat(amount, product.coin), sign: 'always', coin }))}
          </Text>
        )}
        {records.map((record) => {
          // The same two rates as on the poster, here joined in one text for each record.
          const rates = st('earn_profit_rates', {
            yearly: percentText(record.apr, num),
            funding: percentText(record.funding_rate, num, 4),
          });
          const partName = nameOf(record);
          const text = partName === undefined ? rates : `${partName}: ${rates}`;
          // Ids alone aren't unique, but each part has one payment at a time.
          const key = `${record.product_id} ${record.id}`;
          // Only the rates of the next payment can be tapped for an explanation of the funding
          // rate. Those of paid ones are plain text.
          return isNext ? (
            <NextRates key={key} rates={text} />
          ) : (
            <Text key={key} style={style.quiet}>
              {text}
            </Text>
          );
        })}
        {isNext && <NextProfitNote {...product} />}
        <RebalancingLink product={product} time={time} />
      </View>
      <ShareButton isInline onPress={sharePoster} />
    </View>
  );
};

/** Payments of a product with their rates, the next one first. */
export const ProfitIssueTimelineView = (props: { product: EarnProduct; records: readonly EarnRecord[] }) => {
  // The time serves as the key, so there must be at most one point for each time. `isLast` goes by
  // position, so the rail relies on the order in which the points are returned.
  const points = profitPoints(props.records);
  return points.map((point, i) => (
    <Payment key={point.time} product={props.product} point={point} isLast={i === points.length - 1} />
  ));
};

/**
 * Later styles override earlier ones: `ring` turns the filled dot into an outline, and `pending`
 * or `loss` replaces the default color of `amount`.
 */
const styles = createStyles((t) => ({
  point: { flexDirection: 'row', gap: 12 },
  rail: { width: 8, alignItems: 'center' },
  dot: { width: 8, height: 8, marginVertical: 4, borderRadius: 4, backgroundColor: t.increase },
  ring: { borderWidth: 2, borderColor: t.secondary, backgroundColor: t.bg },
  line: { flex: 1, width: 1, backgroundColor: t.divider },
  words: { flex: 1, gap: 2, paddingBottom: 16 },
  amount: {
    ...font.body,
    fontWeight: '600',
    color: t.increase,
    fontVariant: ['tabular-nums'],
  },
  pending: { color: t.accent },
  loss: { color: t.decrease },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
