import { Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { DataReportTool } from '@/base/report/DataReportTool';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ShareButton } from '@/component/button/ShareButton';
import { useUserRate } from '@/earn/coupons/useUserRate';
import { isFsaVipProduct, isProductNewUser } from '@/earn/products/attributes';
import { useProductCardAprDisplayMode } from '@/earn/products/earnSettings';
import { CouponEntry } from '@/earn/screens/coupons/CouponEntry';
import { ProductButtons } from '@/earn/screens/product/ProductButtons';
import { openProduct } from '@/earn/screens/product/productPages';
import type { CardProps } from '@/earn/screens/tab/ProductList';
import { arbitragePoster } from '@/earn/share/arbitragePoster';
import { EarnCard } from '@/earn/views/EarnCard';
import { percentText } from '@/earn/views/percentText';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { balanceFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { openPoster } from '@/share/openPoster';

interface FsaCardProps extends CardProps {
  /** Set outside the list of products, for analytics. */
  from?: 'HomeFromNewBie';
}

/** The user's profit of the last day, with a button that shares it as a picture. */
const LastDayProfit = ({ tag, product, holding, from }: FsaCardProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  const rateOf = useUserRate(tag);
  // The server decides whether `rateOf` returns the expected rate, or that of the last day.
  const isExpected = useProductCardAprDisplayMode() === 'expected_apr';
  const { amount: investedAmount, profit_24h: profitOfLastDay } = holding ?? {};
  if (investedAmount === undefined || profitOfLastDay === undefined || Number(investedAmount) === 0)
    return null;
  const profit = new SafeDecimal(profitOfLastDay);
  const coin = SymbolDataProvider.getCoinDisplay(product.coin);
  const amount = num(profit, { ...balanceFormat(profit, product.coin), sign: 'always', coin });
  const sharePoster = () => {
    if (from) DataReportTool.report('home_newbie_arbitrage_share_click');
    openPoster(
      arbitragePoster(
        product,
        profit,
        {
          label: st(isExpected ? 'fsa_order_next_apr' : 'fsa_24_hours_arp'),
          // The rate without the user's coupon, as people who see the picture don't have that coupon.
          value: percentText(rateOf(product), num),
        },
        [
          { title: st('share_profit_coin_rate'), value: percentText(profit.div(investedAmount), num, 4) },
          { title: st('share_date'), value: date(now()) },
          { title: st('share_profit_coin_amount', { coin }), value: amount, isAmount: true },
        ],
      ),
    );
  };
  return (
    <View style={style.row}>
      <Text style={style.title}>{st('earn_last_day')}</Text>
      <Text style={[style.profit, profit.greaterThan(0) && style.gain]}>
        {isHidden ? HIDDEN_TEXT : amount}
      </Text>
      <ShareButton isInline onPress={sharePoster} />
    </View>
  );
};

/**
 * A futures-spot arbitrage (FSA) product in a list: users invest a coin for interest. Shows a badge if the product is for VIPs or
 * new users, the user's profit, and buttons.
 */
export const FSAProductCard = (props: FsaCardProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const isSignedIn = useIsLogin();
  // `coupon` is the badge of an active coupon, which `EarnCard` shows. Without one, `CouponEntry` offers unused coupons.
  const { tag, product, holding, coupon, from, isSoldOut = false } = props;
  const badgeText = () => {
    if (isFsaVipProduct(product)) return st('earn_arbitrage_vip');
    return isProductNewUser(product.attributes) ? st('earn_arbitrage_new_users') : undefined;
  };
  const reportInvest = () => {
    if (from) DataReportTool.report('home_newbie_arbitrage_purchase_click');
  };
  return (
    <EarnCard {...props} badge={badgeText()} onPress={() => openProduct(tag, product.product_id)}>
      <LastDayProfit {...props} />
      {isSignedIn && !coupon && <CouponEntry isInCard tag={tag} product={product} />}
      <View style={style.buttons}>
        <ProductButtons
          {...{ tag, product, holding, isSoldOut }}
          owner={product.product_name}
          onInvest={reportInvest}
        />
      </View>
    </EarnCard>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  buttons: { flexDirection: 'row', gap: 8 },
  title: { flex: 1, ...font.label, color: t.secondary },
  profit: {
    ...font.label,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  gain: { color: t.increase },
}));
