import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { ShareButton } from '@/component/button/ShareButton';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { activeCoupons } from '@/earn/coupons/couponList';
import { calcFsaApr as expectedYearlyRateOf } from '@/earn/coupons/userRateOf';
import { profitTimes } from '@/earn/records/profitTimes';
import { arbitragePoster } from '@/earn/share/arbitragePoster';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { percentText } from '@/earn/views/percentText';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { openPoster } from '@/share/openPoster';
import { RebalancingLink } from './RebalancingLink';

// Arbitrage products buy a coin and sell its future. Their profit is the funding rate, which buyers of the future pay regularly.

/** States which part of the money is invested, and which part of the profit is kept as a reserve. Omits unknown parts. */
export const NextProfitNote = ({
  aum_rate: investedShare,
  external_management_fee_rate: reserve,
}: EarnProduct) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const toPercent = (fraction: Numeric) => num(fraction, { style: 'percent', precision: 2 });
  const notes = [
    investedShare && st('earn_money_at_work', { rate: toPercent(investedShare) }),
    reserve &&
      st('fsa_predict_profit_description', {
        riskPrepareRate: toPercent(reserve),
        riskPrepareRemainRate: toPercent(new SafeDecimal(1).minus(reserve)),
      }),
  ].filter(Boolean);
  return notes.length > 0 && <Text style={style.quiet}>{notes.join(' ')}</Text>;
};

/** Rates from which the next profit is estimated. A tap explains the funding rate. */
export const NextRates = ({ rates }: { rates: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const explain = () =>
    showExplanation({
      title: st('current_funding_fee_rate'),
      content: st('fsa_funding_rate_description'),
    });
  return <DottedUnderlineText value={rates} onPress={explain} textStyle={style.quiet} />;
};

/** The next profit that an arbitrage product is expected to pay, as a yearly rate. For users who haven't invested in it. */
export const NextProfit = ({ product }: { product: EarnProduct }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  const { data: coupons } = useQuery(activeCoupons(StakingModuleTag.fsArbitrageV2));
  const rate = product.product_funding_rate && expectedYearlyRateOf(product, coupons);
  const yearlyRate = percentText(rate, num);
  const fundingRate = percentText(product.product_funding_rate?.latest_rate, num, 4);
  const sharePoster = () => {
    // Others don't have the user's coupon.
    const sharedRate = expectedYearlyRateOf(product);
    const isExpected = true;
    // The first payment if the user invested now.
    const firstPaymentTime = profitTimes(product, now())?.firstProfit;
    openPoster(
      arbitragePoster(
        product,
        sharedRate,
        { label: st('fsa_order_next_apr'), value: percentText(sharedRate, num) },
        [
          { title: st('current_funding_fee_rate'), value: fundingRate },
          ...(firstPaymentTime === undefined
            ? []
            : [{ title: st('fsa_order_next_claim_date'), value: date(firstPaymentTime) }]),
        ],
        isExpected,
      ),
    );
  };
  return (
    <View style={style.part}>
      <View style={style.words}>
        <Text style={style.title}>{st('fsa_next_profit_history_title_no_invest')}</Text>
        <NextRates rates={st('earn_profit_rates', { yearly: yearlyRate, funding: fundingRate })} />
        <NextProfitNote {...product} />
        <RebalancingLink product={product} />
      </View>
      <ShareButton isInline onPress={rate && !rate.isNaN() ? sharePoster : undefined} />
    </View>
  );
};

const styles = createStyles((t) => ({
  part: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  words: { flex: 1, gap: 4 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
