import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedRows } from '@/component/list/PagedRows';
import { StableRows } from '@/component/list/StableRows';
import { hotProducts } from '@/earn/dual/dualQueries';
import { type HotSection, isCompleteGroup } from '@/earn/dual/productGroups';
import {
  calcIndexPriceGapDecimal,
  getAppropriateQuote,
  isStrikePassed,
} from '@/earn/dual/products/productRules';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { DualCard } from '@/earn/screens/dual/DualCard';
import { OfferEntries } from '@/earn/screens/dual/offers/OfferEntries';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useTicker } from '@/market/ticker/useTicker';
import { minute } from '@/network/clock/spans';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { HowTip } from './HowTip';
import { openDualPurchase } from './openers';
import { pairName } from './pairName';

interface RowProps {
  product: DualProduct;
  /** Current price of the pair. Undefined while loading. */
  latest: Numeric | undefined;
  onPurchase: (product: DualProduct) => void;
}

/** Strike price, rate and term of a product, with a button to invest. */
const ProductRow = ({ product, latest, onPurchase }: RowProps) => {
  const { st, num, daysLeft, title } = useDualTexts();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // In percent. Negative if the strike price is below the latest price.
  const gap = calcIndexPriceGapDecimal({ latest, product });
  const Arrow = gap?.isNegative() ? ArrowDown : ArrowUp;
  return (
    <View style={style.row}>
      <View style={style.price}>
        <Text style={style.figure}>{num(product.strike)}</Text>
        {gap && (
          <View style={style.gap}>
            <Arrow size={10} color={secondary} />
            <Text style={style.small}>
              {num(gap.abs().div(100), {
                style: 'percent',
                precision: 0,
                // Rounds toward the higher price: 2.3% above the market to 3%, 2.3% below it to 2%.
                rounding: gap.isNegative() ? 'floor' : 'ceil',
              })}
            </Text>
          </View>
        )}
      </View>
      <Text style={[style.figure, style.rate, style.gain]}>
        {num(product.annualizedValue, { style: 'percent', precision: 3, pad: true, sign: 'always' })}
      </Text>
      <Text style={[style.figure, style.days]}>{daysLeft(product.expire_time)}</Text>
      <TouchableOpacity
        role="button"
        aria-label={`${st('sr_condition_tip_detail')}: ${title(product)}`}
        onPress={() => onPurchase(product)}
        style={style.button}
      >
        <Text style={style.buttonText}>{st('sr_condition_tip_detail')}</Text>
      </TouchableOpacity>
    </View>
  );
};

type Section = Required<HotSection>;
const hasProducts = (section: HotSection): section is Section =>
  isCompleteGroup(section) && Boolean(section.products?.length);

/** Popular products of one coin and side. */
const HotCard = ({ section }: { section: Section }) => {
  const { st, description } = useDualTexts();
  const style = useStyle(styles);
  const { base, quote, dual_type, products } = section;
  const isSale = dual_type === DualCoinType.base;
  // Products with an index price in US dollars ("USDXO") are compared with the USDT pair.
  const latest = useTicker({ base, quote: getAppropriateQuote(quote), interval: 1000 })?.latest;
  // Products whose strike price has been passed are left out. The full list still contains them, with a note.
  const displayedProducts = products.filter((product) => !isStrikePassed(product, latest));
  return (
    <DualCard
      coin={base}
      title={st(isSale ? 'dual_sell_title' : 'dual_buy_title', { coin: pairName(section) })}
      description={description(section)}
    >
      <View>
        {displayedProducts.length > 0 && (
          <View style={style.captions}>
            <Text style={[style.small, style.price]}>{st('dual_field_price')}</Text>
            <Text style={[style.small, style.rate]}>{st('dual_column_rate')}</Text>
            <Text style={[style.small, style.days]}>{st('dual_column_days')}</Text>
            <View style={style.buttonWidth} />
          </View>
        )}
        <StableRows>
          {displayedProducts.map((product) => (
            <ProductRow
              key={product.product_id}
              product={product}
              latest={latest}
              onPurchase={openDualPurchase}
            />
          ))}
        </StableRows>
        {!displayedProducts.length && <Text style={style.none}>{st('dual_list_none')}</Text>}
      </View>
    </DualCard>
  );
};

/**
 * Popular dual investment products, and links to the other ones. Such a product pays back the invested coin with interest, or
 * converts it into the other coin of the pair if the market price reaches the strike price.
 */
export const HotProductList = () => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  const list = useQuery({ ...hotProducts, refetchInterval: minute });
  return (
    <View style={style.list}>
      <HowTip />
      <PagedRows rows={list.data?.filter(hasProducts)} list={list} emptyState={st('dual_list_none')}>
        {(section) => <HotCard key={`${pairName(section)} ${section.dual_type}`} section={section} />}
      </PagedRows>
      <OfferEntries />
    </View>
  );
};

const styles = createStyles((t) => ({
  list: { gap: 12 },
  captions: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 8 },
  // Numbers don't shrink: with large fonts, the text beside them wraps instead.
  price: { flexGrow: 1, flexShrink: 0 },
  rate: { minWidth: '24%', flexShrink: 0, textAlign: 'right' },
  gain: { color: t.increase },
  days: { width: '28%', flexShrink: 1, textAlign: 'right' },
  gap: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  figure: { ...font.body, fontVariant: ['tabular-nums'], color: t.accent },
  small: { ...font.tag, fontVariant: ['tabular-nums'], color: t.secondary },
  none: { paddingVertical: 16, ...font.body, color: t.secondary },
  buttonWidth: { width: 64 },
  button: {
    width: 64,
    minHeight: 44,
    justifyContent: 'center',
    alignItems: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  buttonText: { ...font.label, fontWeight: '600', color: t.accent },
}));
