/*
 * Lists the dual products that a piece of trial money can be put into, asks for them again every
 * minute and opens the purchase of the one that is tapped. The query is built from `trialMoney`,
 * and the same object goes down to each row, which needs its amount for the profit and its coin
 * for the unit, and from there on to the purchase.
 */
import { Text, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { PagedRows } from '@/component/list/PagedRows';
import { DualInvestTag, type DualProduct } from '@/earn/dual/terms';
import { trialProducts } from '@/earn/dual/trial/trialFund';
import type { TrialMoney } from '@/earn/dual/trial/trialRequests';
import { openDualPurchase } from '@/earn/screens/dual/products/openers';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { report } from '@/network/report/analytics';

const Item = ({ trialMoney, product }: { trialMoney: TrialMoney; product: DualProduct }) => {
  const { st, num, title, shortDate, nameOf } = useDualTexts();
  // The route allows params to be `undefined`, and destructuring that would throw, hence the empty
  // object. A missing `from` is then reported as "app".
  const { from } = useParams('DCFMTrialFundPage') ?? {};
  const style = useStyle(styles);
  const { secondarySub } = useTheme();
  // The default of 8 decimals applies only if `currency_precision` is undefined.
  const { base, expire_time, profitRatio, currency_precision: precision = 8 } = product;
  // The ratio covers the whole term, so nothing is scaled by days: 100 lent at a ratio of 0.004
  // gives a profit of 0.4, shown with a plus sign.
  const profit = new SafeDecimal(trialMoney.invest_amount).times(profitRatio);
  const amount = num(profit, { precision, sign: 'always', coin: nameOf(trialMoney.coin) });
  const selectProduct = () => {
    report('dual_trial_choose', { source: from ?? 'app' });
    openDualPurchase(product, DualInvestTag.dualCoin, trialMoney);
  };
  return (
    <TouchableOpacity onPress={selectProduct} style={style.row}>
      <IconCoinMarket target={base} size={32} />
      <View style={style.words}>
        <Text style={style.mainText}>{st('dual_trial_item_ends', { date: shortDate(expire_time) })}</Text>
        <Text style={style.note}>{title(product)}</Text>
      </View>
      <Text style={style.profit}>{amount}</Text>
      <ForwardArrow size={16} color={secondarySub} />
    </TouchableOpacity>
  );
};

/** Products for trial money, which the exchange lends for a first investment, with the profit that the user would keep. */
export const TrialProducts = ({ trialMoney }: { trialMoney: TrialMoney }) => {
  const { st } = useDualTexts();
  const list = useQuery({ ...trialProducts(trialMoney), refetchInterval: minute });
  return (
    <PagedRows rows={list.data} list={list} emptyState={st('dual_list_none')}>
      {(product) => <Item key={product.product_id} trialMoney={trialMoney} product={product} />}
    </PagedRows>
  );
};

/**
 * Digits of equal width keep dates and profits from shifting sideways when a refetch changes them.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  mainText: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  profit: { ...font.body, color: t.increase, fontVariant: ['tabular-nums'] },
}));
