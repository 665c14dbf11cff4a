/*
 * Shows what the user has in a product, its profits, and a button to claim the unclaimed part. The
 * holding and the unclaimed profit arrive through `userData`, which the page has loaded; the two
 * profit sums are queried here, once the holding is known. All amounts pass through one formatter,
 * which writes '--' for unknown ones and masks the others while balances are hidden. Claiming goes
 * to the handler in the product's page config, or to `openClaim` if it has none.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { Card } from '@/component/layout/Card';
import { InlineLoadError } from '@/component/loading/InlineLoadError';
import { earnLockKey } from '@/earn/money/changeEarn';
import { profitSum } from '@/earn/products/productQueries';
import type { useUserProduct } from '@/earn/products/useUserProduct';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { startOfDay } from '@/network/date/days';
import { balanceFormat } from '@/network/number/moneyFormat';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { openClaim } from './openers';
import type { ProductProps } from './ProductPageConfig';
import { pageConfigOf } from './productPageConfigs';

interface Props extends ProductProps {
  /**
   * The result of the page's own hook call. The card takes the holding from here, not from the
   * `userProduct` that it also receives, so that the amounts, the error and the retry belong to
   * the same load.
   */
  userData: ReturnType<typeof useUserProduct>;
}

/** Profit of a product: of yesterday, and in total. */
const useProfits = (tag: ProductProps['tag'], product: ProductProps['product'], enabled: boolean) => {
  // Computed on each render, so a card left open past midnight moves on to the new day when it
  // next renders.
  const today = startOfDay(now());
  const yesterday = startOfDay(today, -1);
  const options = { enabled, refetchInterval: minute };
  // The first range ends just before today starts: if today began at 1000, it would end at 999,
  // which keeps today's first moment out of yesterday's sum. Without a range, the second query
  // covers the total. Both amounts are undefined until their first answer.
  return {
    lastDay: useQuery({ ...profitSum(tag, product, yesterday, today - 1), ...options }).data?.amount,
    all: useQuery({ ...profitSum(tag, product), ...options }).data?.amount,
  };
};

/** The user's holding in a product, with its profit and a button to claim it. */
export const UserHoldingCard = ({ tag, product, userData }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // `ProductButtons` uses the same key, so a running change of this product disables claiming as
  // well as redeeming.
  const isBusy = useBusy(earnLockKey(product.product_id));
  const { isHidden, toggleHidden, hideBalanceIconSource: Icon, HIDDEN_TEXT } = useHideBalance();
  const { userProduct, unclaimed, isFailed, refetch } = userData;
  const { holding } = userProduct;
  const { claim = openClaim } = pageConfigOf(tag, product);
  const coin = SymbolDataProvider.getCoinDisplay(product.coin);
  // The check for unknown amounts comes first, so these show '--' even while balances are hidden.
  // Zero is a known amount and gets formatted.
  const amountText = (amount: Numeric | undefined) => {
    if (amount === undefined) return '--';
    return isHidden ? HIDDEN_TEXT : num(amount, { ...balanceFormat(amount, product.coin), coin });
  };
  // False while the holding is loading, so the profit rows then stay, with '--' as their values.
  const hasNoHolding = holding !== undefined && Number(holding.amount) === 0;
  const profits = useProfits(tag, product, holding !== undefined);
  // A total that is still unknown counts as no profit here, as `Number(undefined)` is NaN. With a
  // holding of 0, a total of 12.5 keeps both profit rows, while 0 or an unknown total removes
  // them.
  const rows = [
    // Hidden without a holding, unless there was a profit before.
    ...(hasNoHolding && !Number(profits.all)
      ? []
      : [
          { title: st('earn_mine_yesterday'), value: profits.lastDay },
          { title: st('earn_mine_profit'), value: profits.all },
        ]),
    { title: st('earn_mine_unclaimed'), value: unclaimed?.amount },
  ];
  // A failed load doesn't replace the card: amounts that are known stay visible, with the retry
  // below them. The claim button needs an unclaimed amount above 0, which a missing one never
  // meets, as NaN fails the comparison.
  return (
    <Card style={style.card}>
      <View style={style.row}>
        <Text style={style.title}>{st('earn_mine_holding')}</Text>
        <TouchableOpacity
          aria-label={st(isHidden ? 'earn_show_amounts' : 'earn_hide_amounts')}
          hitSlop={14}
          onPress={toggleHidden}
        >
          <Icon size={16} color={style.title.color} />
        </TouchableOpacity>
      </View>
      <Text style={style.holding}>{amountText(holding?.amount)}</Text>
      {rows.map(({ title, value }) => (
        <View key={title} style={style.row}>
          <Text style={style.title}>{title}</Text>
          <Text style={style.value}>{amountText(value)}</Text>
        </View>
      ))}
      {Number(unclaimed?.amount) > 0 && (
        <VButton
          text={st('fsa_claim_profit')}
          disabled={isBusy}
          onPress={() => claim({ tag, productId: product.product_id })}
          style={style.claim}
        />
      )}
      {isFailed && <InlineLoadError onRetry={refetch} style={style.problem} />}
    </Card>
  );
};

/**
 * `tabular-nums` gives all digits the same width, so the amounts don't jitter when polling changes
 * them.
 */
const styles = createStyles((t) => ({
  card: { padding: 16, gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  title: { ...font.label, color: t.secondary },
  holding: {
    ...font.title,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  value: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  claim: { minHeight: 40, marginTop: 4 },
  problem: { minHeight: 44, alignSelf: 'flex-start', justifyContent: 'center' },
}));
